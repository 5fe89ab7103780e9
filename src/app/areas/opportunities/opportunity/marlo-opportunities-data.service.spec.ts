import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { Opportunity } from '../../../services/reference/opportunity';
import { MarloOpportunitiesDataService } from './marlo-opportunities-data.service';

const show = vi.fn<MarloPlainToastService['show']>();
const skipServerCall = true;
let replies: Partial<Record<Endpoint, object>>;
let database: MarloDatabaseService;
let companies: MarloCompanyService;
let store: MarloOpportunitiesDataService;

const lookups = {
  statusCode: 0,
  stages: [
    { id: 2, ref: 'VISIT', description: 'Site visit' },
    { id: 1, ref: 'FINAL', description: 'Final talks' },
  ],
  statuses: [{ id: 1, ref: 'HOT', description: 'Likely', assignedTo: '' }],
  completionReasons: [{ ref: 'WON', description: 'Became a contract' }],
  methods: [{ id: 1, description: 'Telephone' }],
};
const listOf = (...opportunities: object[]) => ({ statusCode: 0, opportunities });

beforeEach(async () => {
  show.mockReset().mockResolvedValue();
  replies = { [Endpoint.getOpportunitiesPrerequisites]: lookups, [Endpoint.getOpportunities]: listOf() };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(endpoint => replies[endpoint]),
      { provide: MarloPlainToastService, useValue: { show } },
    ],
  });
  database = await openAppDatabase();
  companies = await openCompanies();
  store = TestBed.inject(MarloOpportunitiesDataService);
});

it('stores opportunities under their old keys, and deletes task lists without an opportunity', async () => {
  const { uuid } = companies.requireCurrentCompany();
  const tasks = [
    [uuid, 2, 81],
    [uuid, 2, 82],
    [uuid, 1, 82],
    ['another company', 2, 82],
  ];
  for (const [i, task] of tasks.entries())
    await database.executeSQL(
      `INSERT INTO Tasks (uuid, companyUuid, relatedDocType, relatedDocServerId) VALUES (?, ?, ?, ?)`,
      [`${i}`, ...task],
    );

  replies[Endpoint.getOpportunities] = listOf(
    { id: 9, complete: '1', taskItemNumber: 81, estimatedRevenue: 10.5 },
    { id: 7, complete: 2, taskItemNumber: '' },
  );
  const [first, second] = await store.getListFromServer();
  expect([first, second]).toMatchObject([
    { id: 9, complete: true, taskItemNumber: 81, estimatedRevenue: 10.5 },
    { id: 7, complete: false, taskItemNumber: null, estimatedRevenue: null },
  ]);
  expect(await database.executeSQL('SELECT uuid FROM Tasks')).toEqual([{ uuid: '0' }, { uuid: '2' }, { uuid: '3' }]);
  expect((await store.getStages()).map(({ ref }) => ref)).toEqual(['VISIT', 'FINAL']);

  replies[Endpoint.getOpportunities] = listOf({ id: 7, jobName: 'Roof' });
  expect(await store.getListFromServer()).toMatchObject([{ id: 7, uuid: second!.uuid, jobName: 'Roof' }]);
  expect(await store.getOneByTaskListId(81, skipServerCall)).toBeNull();
});

it('returns the opportunities even if old task lists cannot be deleted', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { uuid } = companies.requireCurrentCompany();
  await database.executeSQL(
    `INSERT INTO Tasks (uuid, companyUuid, relatedDocType, relatedDocServerId) VALUES (1, ?, 2, 8)`,
    uuid,
  );
  await database.executeSQL(`CREATE TRIGGER Full BEFORE DELETE ON Tasks BEGIN SELECT raise(ABORT, 'full'); END`);
  replies[Endpoint.getOpportunities] = listOf({ id: 7 });
  expect(await store.getListFromServer()).toMatchObject([{ id: 7 }]);
});

it('updates an opportunity in place, and never restores a deleted one', async () => {
  replies[Endpoint.getOpportunities] = listOf({ id: 1 }, { id: 2, taskItemNumber: 82 }, { id: 3 });
  const [gone, changed] = await store.getListFromServer();
  await store.deleteOne(gone!);
  await store.saveOne(gone!);
  await store.saveOne(withChanges(changed!, { rowVersion: 5 }));
  expect((await store.getAll()).map(({ id, rowVersion }) => [id, rowVersion])).toEqual([
    [2, 5],
    [3, 0],
  ]);
  expect(await store.getOneByTaskListId(82, skipServerCall)).toMatchObject({ id: 2 });
  await store.addOne(a(Opportunity, { id: 3, rowVersion: 1 }), companies.requireCurrentCompany()); // already downloaded
  expect(await store.getAll()).toHaveLength(2);
  companies.setCurrentCompanyById(2);
  expect(await store.getOneById(2)).toBeNull();
});

it.each([
  ['the back office refuses', { statusCode: 1, statusMessage: 'Comments=<b>No</b>' }, '<b>No</b>'],
  ['the relay service shows the error', { DispatchCode: 0, statusCode: 1, statusMessage: 'No' }, undefined],
  ['the reply lacks its lists', { statusCode: 0 }, "The server's reply could not be understood"],
])('keeps and returns the stored opportunities if %s', async (_, reply, reason) => {
  replies[Endpoint.getOpportunities] = listOf({ id: 1 });
  await store.getListFromServer();
  replies = { [Endpoint.getOpportunitiesPrerequisites]: reply, [Endpoint.getOpportunities]: reply };
  expect(await store.getListFromServer()).toMatchObject([{ id: 1 }]);
  expect(await store.getStages()).toHaveLength(2);
  expect(show.mock.calls).toEqual([
    ["Couldn't sync Opportunities Prerequisites"],
    reason
      ? [expect.anything(), { header: "Couldn't Sync Opportunities", duration: 5000 }]
      : ["Couldn't sync Opportunities"],
  ]);
  if (reason) expect(String(show.mock.calls[1]![0])).toMatch(reason.replaceAll('<', '&lt;').replaceAll('>', '&gt;'));
});
