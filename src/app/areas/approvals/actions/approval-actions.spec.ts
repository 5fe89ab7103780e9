import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { Identity } from '../../../services/account/identity';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { Approval, ApprovalUser } from '../document/approval';
import { ApprovalActions } from './approval-actions';

const answer = vi.fn();
const error = vi.fn();
const success = vi.fn();
const show = vi.fn(() => Promise.resolve());
const ask = vi.fn<() => Promise<boolean>>();
const askForText = vi.fn<() => Promise<string | undefined>>();
const tell = vi.fn(() => Promise.resolve());
let actions: ApprovalActions;
let companies: MarloCompanyService;

beforeEach(async () => {
  for (const mock of [answer, error, success, show, tell]) mock.mockClear();
  ask.mockReset().mockResolvedValue(true);
  askForText.mockReset();
  answer.mockReturnValue({ statusCode: 0 });
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(answer),
      provideToasts({ error, success }),
      { provide: MarloAlertService, useValue: { ask, askForText, tell } },
      { provide: MarloPlainToastService, useValue: { show } },
    ],
  });
  await openAppDatabase();
  companies = await openCompanies();
  await TestBed.inject(MarloIdentityService).save(a(Identity, { brimleyUserId: 'swhitmore' }));
  actions = TestBed.inject(ApprovalActions);
});

const approvalWith = (more: Partial<Approval> = {}, userApprovalStatus = '') =>
  a(Approval, {
    ...{ uuid: 'approval', companyUuid: companies.currentCompany()!.uuid, transactionType: 'P/ORDER' },
    ...{ approveListID: 3, approveListRowVersion: 2, documentNumber: '0000000012' },
    approvalUsers: [a(ApprovalUser, { approvalChainUserID: 'SWHITMORE', userApprovalStatus })],
    ...more,
  });

const always = ['Approve', 'Reject', 'Recall'];
it.each([
  ['25.0.1', 'P/ORDER', '', ['Download Details', 'Approval Chain', ...always, 'Send Email', 'Complete']],
  ['25.0.16', 'INVOICE', '', ['Download Details', 'Approval Chain', 'Approve', 'Final Approve', 'Reject', 'Recall']],
  [
    ...(['25.3.0', 'P/ORDER', 'rejected'] as const),
    ['Download Details', 'Attachment List', 'Approval Chain', 'Approve', 'Final Approve', 'Reject', 'Recall'],
  ],
])('offers what back office %s supports for a %s that is "%s"', async (version, transactionType, status, texts) => {
  companies.setInstanceVersion(version);
  const groups = await actions.createActionGroupsForApproval(approvalWith({ transactionType }, status));
  expect(groups.flatMap(group => group.actions.map(({ text }) => text))).toEqual(texts);
  const fromPreview = await actions.createActionGroupsForApproval(approvalWith({ transactionType }, status), true);
  expect(fromPreview.flatMap(group => group.actions.map(({ text }) => text))).toEqual(texts.slice(1));
});

it.each([
  ['approves without a comment', ApprovalAction.approve, '', { approvalAction: 4, approvalNote: null }],
  ['gives final approval', ApprovalAction.finalApprove, 'Go on', { approvalAction: 5, approvalNote: 'Go on' }],
  ['rejects with a reason', ApprovalAction.reject, 'x', { approvalAction: 8, approvalNote: 'x' }],
  ['completes', ApprovalAction.complete, undefined, { approvalAction: 7, approvalNote: null }],
])('%s', async (_, action, note, sent) => {
  askForText.mockResolvedValueOnce(note);
  await actions.confirmAction(action, approvalWith());
  const approvalActions = [{ approveListID: 3, approveListRowVersion: 2, ...sent }];
  expect(answer).toHaveBeenCalledExactlyOnceWith(50, expect.objectContaining({ companyId: 1, approvalActions }));
  expect(success).toHaveBeenCalledOnce();
});

it.each([
  ['rejects without a reason', ApprovalAction.reject, '  ', 'A Rejection Note is required'],
  ['enters no address', ApprovalAction.email, ' ', 'A valid email address is required'],
  ['enters no valid address', ApprovalAction.email, '<b>abc', '&lt;b&gt;abc</strong> is not a valid email address'],
])('sends nothing when the user %s', async (_, action, text, reason) => {
  askForText.mockResolvedValueOnce(text);
  await actions.confirmAction(action, approvalWith({}, 'Approved'));
  expect(String(error.mock.lastCall![1])).toContain(reason);
  expect(answer).not.toHaveBeenCalled();
});

it('lets only approvers decide, and does not e-mail an order before everybody has approved it', async () => {
  const others = [a(ApprovalUser, { approvalChainUserID: 'DHEPWORTH', approvalChainUserName: '<i>Dan' })];
  const approval = approvalWith({ approvalUsers: others });
  await actions.confirmAction(ApprovalAction.approve, approval);
  expect(String(error.mock.lastCall![1])).toContain("you're not in the Approval Chain");
  await actions.confirmAction(ApprovalAction.email, approval);
  expect(String((tell.mock.lastCall as unknown[])[1])).toContain('• &lt;i&gt;Dan');
  expect([answer.mock.calls, askForText.mock.calls]).toEqual([[], []]);
});

it('reports a refusal as an error even if the reply has no DispatchCode', async () => {
  askForText.mockResolvedValueOnce('');
  answer.mockReturnValueOnce({ statusCode: 1, statusMessage: 'Comments=Too late' });
  await actions.confirmAction(ApprovalAction.approve, approvalWith());
  expect(String(error.mock.lastCall![1])).toContain('Too late');
  expect(success).not.toHaveBeenCalled();
});

it('keeps the typed text for another attempt when an action fails', async () => {
  askForText.mockResolvedValueOnce('Too dear').mockResolvedValueOnce(undefined);
  answer.mockReturnValueOnce({ statusCode: 1 });
  await actions.confirmAction(ApprovalAction.reject, approvalWith());
  await actions.confirmAction(ApprovalAction.reject, approvalWith());
  expect((askForText.mock.lastCall as unknown[])[3]).toMatchObject({ value: 'Too dear' });

  askForText.mockResolvedValueOnce('holroyd').mockResolvedValueOnce(undefined);
  await actions.confirmAction(ApprovalAction.email, approvalWith({}, 'Approved'));
  await actions.confirmAction(ApprovalAction.email, approvalWith({}, 'Approved'));
  expect((askForText.mock.lastCall as unknown[])[3]).toMatchObject({ value: 'holroyd' });
});

it.each([
  ['lost', () => Promise.reject(new Error('The connection was cut'))],
  ['empty', () => ({})],
  ['without a status', () => ({ DispatchCode: 0 })],
])('warns that an e-mail may have been sent if the reply is %s', async (_, reply) => {
  askForText.mockResolvedValueOnce('supplier@site.example');
  answer.mockImplementationOnce(reply);
  await actions.confirmAction(ApprovalAction.email, approvalWith({}, 'Approved'));
  expect(String(error.mock.lastCall![1])).toContain('Please look in Brimley before you send it again.');
});

const lost = () => Promise.reject(new Error('The connection was cut'));
const refused = () => ({ DispatchCode: 0, statusCode: 1, statusMessage: 'Not waiting for you' });
const decided = (userApprovalStatus: string) => ({
  approveListID: 3,
  approvalUsers: [{ approvalChainUserID: 'swhitmore', userApprovalStatus }],
});

it.each([
  ['', decided('Approved'), undefined],
  ['Approved', decided('Approved'), 'An unknown error'],
  ['', decided('Rejected'), 'An unknown error'],
  ['', decided(''), 'An unknown error'],
  ['', undefined, 'Please refresh Approvals'],
])('finds out whether an approval was saved if the reply is lost: "%s" before, %j now', async (status, now, told) => {
  askForText.mockResolvedValueOnce('');
  answer.mockImplementationOnce(lost).mockReturnValueOnce({ statusCode: 0, approvals: now ? [now] : [] });
  await actions.confirmAction(ApprovalAction.approve, approvalWith({}, status));
  expect(success).toHaveBeenCalledTimes(told ? 0 : 1);
  if (told) expect(String(error.mock.lastCall![1])).toContain(told);
});

it.each([
  ['refused', refused, 'Not waiting for you'],
  ['lost', lost, 'An unknown error'],
])("doesn't take the first approval for the second if the second is %s", async (_, reply, told) => {
  askForText.mockResolvedValueOnce('').mockResolvedValueOnce('Only by Friday').mockResolvedValueOnce(undefined);
  await actions.confirmAction(ApprovalAction.approve, approvalWith());
  answer.mockReturnValue({ statusCode: 0, approvals: [decided('Approved')] }).mockImplementationOnce(reply);
  await actions.confirmAction(ApprovalAction.approve, approvalWith());
  expect([success.mock.calls.length, String(error.mock.lastCall![1])]).toEqual([1, expect.stringContaining(told)]);
  await actions.confirmAction(ApprovalAction.approve, approvalWith());
  expect((askForText.mock.lastCall as unknown[])[3]).toMatchObject({ value: 'Only by Friday' });
});

it('reports a refused completion as an error, even if the document is gone because a colleague has recalled it', async () => {
  answer.mockReturnValue({ statusCode: 0, approvals: [] }).mockImplementationOnce(refused);
  await actions.confirmAction(ApprovalAction.complete, approvalWith({}, 'Approved'));
  expect(success).not.toHaveBeenCalled();
  expect(String(error.mock.lastCall![1])).toMatch(/Not waiting for you.*Please refresh Approvals/);
});

it('reports a completion as successful if the reply is lost but the document has left the list', async () => {
  answer.mockImplementationOnce(lost).mockReturnValueOnce({ statusCode: 0, approvals: [] });
  await actions.confirmAction(ApprovalAction.complete, approvalWith({}, 'Approved'));
  expect(success).toHaveBeenCalledExactlyOnceWith('Document Actioned', expect.stringContaining('Completion'));
});

it('asks once after a double tap, and about the document of a notification even while another question is open', () => {
  ask.mockReturnValue(new Promise(() => undefined));
  for (const uuid of ['tapped', 'tapped', 'notified'])
    void actions.confirmAction(ApprovalAction.approve, approvalWith({ uuid }));
  expect([ask.mock.calls.length, show.mock.calls]).toEqual([2, []]);
});

it('refuses a second action on a document while another one is running', async () => {
  const { promise, resolve } = Promise.withResolvers();
  answer.mockReturnValueOnce(promise);
  askForText.mockResolvedValue('supplier@site.example');
  const sending = actions.confirmAction(ApprovalAction.email, approvalWith({}, 'Approved'));
  await vi.waitFor(() => expect(answer).toHaveBeenCalledOnce());
  await actions.confirmAction(ApprovalAction.email, approvalWith({}, 'Approved'));
  resolve({ statusCode: 0 });
  await sending;
  expect([answer.mock.calls.length, show.mock.calls.length]).toEqual([1, 1]);
});
