import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { Opportunity } from '../../../services/reference/opportunity';
import { EditedRecord, mergeDraft } from '../../../services/relay/edited-record';
import { MarloOpportunitiesDataService } from './marlo-opportunities-data.service';
import { comparable } from './opportunity-request';
import { OpportunityUpdates } from './opportunity-updates';

const { edit, delete: remove } = DiaryEntryAction;
let updated: (sent: Opportunity) => unknown;
let listed: () => unknown;
let company: Company;
let updates: OpportunityUpdates;
const refreshNeeded = vi.fn();

beforeEach(async () => {
  refreshNeeded.mockReset();
  updated = () => ({ DispatchCode: 0, statusCode: 1, statusMessage: 'Changed by another user' });
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies((endpoint, body) =>
        endpoint === Endpoint.updateOpportunity ? updated(body['opportunity'] as Opportunity) : listed(),
      ),
    ],
  });
  await openAppDatabase();
  company = (await openCompanies()).requireCurrentCompany();
  updates = TestBed.inject(OpportunityUpdates);
  updates.refreshNeeded.subscribe(refreshNeeded);
});

const having = (...opportunities: object[]) => ({ DispatchCode: 0, statusCode: 0, opportunities });
const number = { oppNumber: '0000000007', jobName: 'Roof' };
const roof = a(Opportunity, {
  ...number,
  jobName: 'Roof ',
  returnDate: '2026-06-30T23:00:00.000Z',
  estimatedMargin: 100 / 3,
  notes: 'By May\nNo skip ',
});
const stored = {
  ...{ ...number, id: 7, rowVersion: 1, itemNumber: 70 },
  ...{ returnDate: '2026-07-01', estimatedMargin: 33.33, notes: 'By May\r\nNo skip' },
};

it('recognises a saved opportunity by its number or its new version', async () => {
  listed = () => having({ id: 6, jobName: 'Roof' }, stored);
  const saved = await updates.perform(edit, roof, company);
  expect(saved).toMatchObject({ id: 7, rowVersion: 1, itemNumber: 70, uuid: roof.uuid });
  listed = () => having({ ...stored, rowVersion: 2 });
  expect(await updates.perform(edit, saved, company)).toMatchObject({ rowVersion: 2 });
  listed = () => having({ id: 6 });
  await updates.perform(remove, saved, company);
  expect(refreshNeeded).not.toHaveBeenCalled();
});

it.each([
  ['the version is still the old one', {}],
  ['the margin is different', { rowVersion: 2, estimatedMargin: 15 }],
])('reports a refusal and reloads the list if %s', async (_, now) => {
  listed = () => having({ ...stored, ...now });
  const known = withChanges(roof, { id: 7, rowVersion: 1 });
  await expect(updates.perform(edit, known, company)).rejects.toThrow('Changed by another user');
  await expect(updates.perform(remove, known, company)).rejects.toThrow('Changed by another user');
  expect(refreshNeeded).toHaveBeenCalledTimes(2);
});

it('downloads the list again if it was requested before an opportunity was saved', async () => {
  const { promise, resolve } = Promise.withResolvers();
  const lookups = { stages: [], statuses: [], completionReasons: [], methods: [] };
  listed = vi
    .fn(() => ({ ...having({ ...stored, jobName: 'Roof, new' }), ...lookups }))
    .mockReturnValueOnce({ ...having(), ...lookups })
    .mockReturnValueOnce(promise as never);
  const download = TestBed.inject(MarloOpportunitiesDataService).getListFromServer();
  await vi.waitFor(() => expect(listed).toHaveBeenCalledTimes(2));
  updated = () => ({ DispatchCode: 0, statusCode: 0, entryId: 7, entryRowVersion: 1 });
  await updates.perform(edit, roof, company);
  resolve(having(stored));
  expect(await download).toMatchObject([{ jobName: 'Roof, new' }]);
});

it('looks an opportunity up if the reply does not confirm that it was saved', async () => {
  updated = () => having();
  listed = () => having();
  await expect(updates.perform(edit, roof, company)).rejects.toThrow("didn't confirm");
  listed = () => having(stored);
  expect(await updates.perform(edit, roof, company)).toMatchObject({ id: 7, rowVersion: 1 });
});

it.each([
  ['a new opportunity', roof],
  ['the first notes of an opportunity', withChanges(roof, { id: 7, rowVersion: 1, itemNumber: 70 })],
])('sends the numbers of %s, even if the list has not been downloaded since', async (_, opportunity) => {
  const sent = vi.fn(() => ({ DispatchCode: 0, statusCode: 0, entryId: 7, entryRowVersion: 2 }));
  updated = sent;
  const saved = await updates.perform(edit, withChanges(opportunity, { notes: 'Slate' }), company);
  listed = () => having({ ...stored, rowVersion: 3, noteNumber: 9 });
  await updates.perform(edit, saved, company);
  expect(sent).toHaveBeenLastCalledWith(expect.objectContaining({ rowVersion: 2, itemNumber: 70, noteNumber: 9 }));
});

it('updates a new opportunity whose reply was lost, instead of creating another one', async () => {
  const record = new EditedRecord<Opportunity>('rowVersion');
  updated = listed = () => Promise.reject(new Error('The connection broke'));
  await expect(updates.perform(edit, roof, company, record)).rejects.toThrow('You can try again');
  listed = () => having(stored);
  updated = ({ id, rowVersion }) => ({ DispatchCode: 0, statusCode: 0, entryId: id, entryRowVersion: rowVersion + 1 });
  const slated = withChanges(roof, { notes: 'Slate' });
  expect(await updates.perform(edit, slated, company, record)).toMatchObject({ id: 7, rowVersion: 2, notes: 'Slate' });
});

it('can be saved in its latest version if a colleague has entered the same day and the same price', () => {
  const mine = { returnDate: '2026-07-03T08:30:12.820Z', estimatedRevenue: 160, estimatedMargin: 100 / 15 };
  const theirs = { returnDate: '2026-07-03', estimatedRevenue: 160, estimatedMargin: 7 };
  const latest = withChanges(roof, { rowVersion: 2, ...theirs });
  expect(mergeDraft(withChanges(roof, mine), roof, latest, comparable).rowVersion).toBe(2);
});
