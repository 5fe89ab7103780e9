import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import { ReportedError } from '../../../infrastructure/utils/errors';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { approvalFileTable, ApprovalFileInfo } from '../attachments/approval-file-info';
import type { Approval } from './approval';
import { ApprovalRequests } from './approval-requests';
import { ApprovalStore } from './approval-store';
import { MarloApprovalsService } from './marlo-approvals.service';

const answer = vi.fn();
const error = vi.fn();
const hint = vi.fn();
const info = vi.fn();
const show = vi.fn(() => Promise.resolve());
const createModal = vi.fn(() => Promise.resolve({ present: vi.fn() }));
let companies: MarloCompanyService;
let database: MarloDatabaseService;
let service: MarloApprovalsService;
let store: ApprovalStore;

beforeEach(async () => {
  for (const mock of [answer, error, hint, info, show, createModal]) mock.mockClear();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(answer),
      provideToasts({ error, hint, info }),
      { provide: MarloPlainToastService, useValue: { show } },
      { provide: MarloModalService, useValue: { create: createModal, getTop: () => Promise.resolve(undefined) } },
    ],
  });
  database = await openAppDatabase();
  companies = await openCompanies();
  service = TestBed.inject(MarloApprovalsService);
  store = TestBed.inject(ApprovalStore);
});

const entry = (sourceDocumentID: number, more = {}) => ({
  ...{ sourceDocumentID, documentSource: 1, documentNumber: `N${sourceDocumentID}` },
  ...{ approveListID: 700, approveListRowVersion: 1 },
  approvalUsers: [
    { approvalChainUserID: 'B', approvalLevel: 2 },
    { approvalChainUserID: 'A', approvalLevel: 1 },
  ],
  ...more,
});
const reply = (fields: object) => ({ DispatchCode: 0, statusCode: 0, ...fields });
async function download(...approvals: object[]): Promise<Approval[]> {
  answer.mockReturnValueOnce(reply({ approvals }));
  expect(await service.getListFromServer()).toBe(true);
  return service.getAll();
}
async function downloadLines(approval: Approval, ...descriptions: string[]): Promise<void> {
  const approvalDocumentDetails = descriptions.map(description => ({ description, hoursOrQuantity: 1.5 }));
  answer.mockReturnValueOnce(reply({ approvalDocumentDetails }));
  await service.downloadDocument(approval);
}
const linesOf = async (approval: Approval) =>
  (await store.getDocumentLines(approval)).map(({ description }) => description);

it('keeps lines until their document changes, and reports how many documents were removed', async () => {
  const [first, second] = await download(entry(5, { dueDate: null }), entry(5, { documentSource: 4, dueDate: '2030' }));
  expect([first!.documentSource, second!.documentSource]).toEqual([4, 1]); // without a due date comes last
  expect(first!.approvalUsers.map(({ approvalChainUserID }) => approvalChainUserID)).toEqual(['A', 'B']);
  await downloadLines(first!, 'Bricks', 'Bricks');
  await downloadLines(second!, 'Sand');
  await database.executeTogether(
    approvalFileTable.replace([{ ...new ApprovalFileInfo(), companyUuid: first!.companyUuid }]),
  );

  const again = await download(
    entry(5, { documentSource: 4, dueDate: '2030', approvalUsers: [] }),
    entry(5, { approveListRowVersion: 2 }),
    entry(6),
  );
  expect(again.slice(0, 2).map(({ uuid }) => uuid)).toEqual([first!.uuid, second!.uuid]);
  expect(again[0]!.approvalUsers).toEqual([]);
  expect([await linesOf(first!), await linesOf(second!)]).toEqual([['Bricks', 'Bricks'], []]);
  expect(await database.executeSQL('SELECT * FROM ApprovalFile')).toEqual([]);
  expect(hint).not.toHaveBeenCalled();

  await download(entry(6));
  expect(hint).toHaveBeenLastCalledWith('Documents Removed', expect.stringContaining('2 documents were removed'));
  expect(await linesOf(first!)).toEqual([]);
  await download();
  expect(hint).toHaveBeenLastCalledWith('Documents Removed', expect.stringContaining('A document was removed'));
});

it.each([undefined, '700'])(
  'keeps the lines of an unchanged document whose approveListID is %j',
  async approveListID => {
    const [approval] = await download(entry(5, { approveListID }));
    await downloadLines(approval!, 'Bricks');
    await download(entry(5, { approveListID }));
    expect(await linesOf(approval!)).toEqual(['Bricks']);
  },
);

it.each([
  ['refused', { DispatchCode: 0, statusCode: 1, statusMessage: 'Busy' }],
  ['empty', {}],
  ['without a list', reply({})],
  ['without the chain of a document', reply({ approvals: [entry(6), { ...entry(7), approvalUsers: undefined }] })],
])('keeps the stored list after a reply that is %s', async (_, bad) => {
  const before = await download(entry(5));
  answer.mockReturnValueOnce(bad);
  expect(await service.getListFromServer()).toBe(false);
  expect(show).toHaveBeenCalledExactlyOnceWith('Failed to update Document List');
  expect(await service.getAll()).toEqual(before);
});

it('downloads a document from its own company, and shows the reason for a refusal', async () => {
  const [approval] = await download(entry(5));
  await downloadLines(approval!, 'Bricks');
  companies.setCurrentCompanyById(2);
  answer.mockReturnValueOnce({ statusCode: 1, statusMessage: 'Comments=Gone' }); // without a DispatchCode
  await service.downloadDocument(approval!);
  expect(answer).toHaveBeenLastCalledWith(22, expect.objectContaining({ companyId: 1, sourceDocumentID: 5 }));
  expect(String(error.mock.lastCall![1])).toContain('Gone');
  answer.mockReturnValueOnce(reply({ approvalDocumentDetails: [{ description: 'Sand' }, null] }));
  await service.downloadDocument(approval!);
  expect(error.mock.lastCall![0]).toBe("Brimley didn't return the lines of this document");
  expect(await linesOf(approval!)).toEqual(['Bricks']);
  expect(service.isBusy(approval!)).toBe(false);

  answer.mockReturnValueOnce(reply({}));
  await service.downloadDocument(approval!);
  expect(await linesOf(approval!)).toEqual([]);
  expect(info).toHaveBeenCalledOnce(); // that there are no lines
});

it.each([
  ['changed', { approveListRowVersion: 2 }],
  ['recalled and submitted again', { approveListID: 701 }],
])('never shows old lines of a document that has been %s', async (_, latest) => {
  const [approval] = await download(entry(5));
  await downloadLines(approval!, 'Bricks');
  await download(entry(5, latest));
  expect(await linesOf(approval!)).toEqual([]);

  await download(entry(5));
  const { promise: oldLines, resolve } = Promise.withResolvers();
  const linesAt = (itemCostTotal: number) => reply({ approvalDocumentDetails: [{ itemCostTotal }] });
  answer.mockClear().mockReturnValueOnce(oldLines);
  const opening = service.downloadDocument(approval!);
  await vi.waitFor(() => expect(answer).toHaveBeenCalledOnce());
  await download(entry(5, latest));
  answer.mockReturnValueOnce(linesAt(900));
  resolve(linesAt(50));
  await opening;
  expect(await store.getOne(approval!)).toMatchObject({ ...latest, details: [{ itemCostTotal: 900 }] });
});

it('opens a downloaded document only if the user has not gone on to something else', async () => {
  const [approval] = await download(entry(5));
  const { promise, resolve } = Promise.withResolvers();
  answer.mockReturnValueOnce(promise);
  const opening = service.downloadAndOpen(approval!);
  companies.setCurrentCompanyById(2);
  resolve(reply({ approvalDocumentDetails: [{ description: 'Bricks' }] }));
  await opening;
  expect(createModal).not.toHaveBeenCalled();

  answer.mockReturnValueOnce(reply({ approvalDocumentDetails: [{ description: 'Bricks' }] }));
  await service.downloadAndOpen(approval!);
  expect(createModal).toHaveBeenCalledOnce();
});

it('does not restore a recalled document from a list that was requested earlier', async () => {
  const [approval, other] = await download(entry(5), entry(6));
  const { promise, resolve } = Promise.withResolvers();
  answer
    .mockReturnValueOnce(promise)
    .mockReturnValueOnce(reply({}))
    .mockReturnValueOnce(reply({ approvals: [entry(6)] }));
  const polling = service.getListFromServer();
  await vi.waitFor(() => expect(answer).toHaveBeenCalledTimes(2));
  await TestBed.inject(ApprovalRequests).performAction(approval!, ApprovalAction.recall);
  await service.forget(approval!);
  expect(service.isDeleted(approval!)).toBe(true);
  resolve(reply({ approvals: [entry(5), entry(6)] }));
  await polling;
  expect((await service.getAll()).map(({ uuid }) => uuid)).toEqual([other!.uuid]);
  expect(hint).not.toHaveBeenCalled();
});

it('shows a recalled document once it waits for approval again, even if its old copy could not be deleted', async () => {
  const [recalled] = await download(entry(5, { approveListID: 701 }));
  vi.spyOn(store, 'deleteOne').mockRejectedValueOnce(new ReportedError('disk full'));
  await service.forget(recalled!);
  expect(service.isDeleted(recalled!)).toBe(true);
  const [resent] = await download(entry(5, { approveListID: 702 }));
  expect(service.isDeleted(resent!)).toBe(false);

  await download();
  expect(hint).toHaveBeenCalledWith('Documents Removed', expect.stringContaining('A document was removed'));
});
