import { a } from '../../../../testing/records';
import { Approval, approvalTable, ApprovalUser } from './approval';
import { approvalDocumentLineTable } from './approval-document-line';
import { getStatusColor, hasRejections, isInChain, outstandingApprovers, passesFilter } from './approval-chain';

const chain = (...statuses: string[]) =>
  a(Approval, {
    approvalUsers: statuses.map((userApprovalStatus, i) =>
      a(ApprovalUser, { approvalChainUserID: `USER${i}`, userApprovalStatus }),
    ),
  });

it.each([
  { statuses: ['Approved', '', 'Pending', ''], outstanding: 2, rejected: false },
  { statuses: ['FINAL approval', ''], outstanding: 0, rejected: false },
  { statuses: ['rejected', ''], outstanding: 1, rejected: true },
  { statuses: [], outstanding: 0, rejected: false },
])('finds the outstanding approvers after $statuses', ({ statuses, outstanding, rejected }) => {
  expect(outstandingApprovers(chain(...statuses))).toHaveLength(outstanding);
  expect(hasRejections(chain(...statuses))).toBe(rejected);
});

it('ignores the case of user ids', () => {
  const approval = a(Approval, { submitterUserID: 'SWhitmore', nextApprovers: 'TBARKER , dhepworth' });
  expect(passesFilter(approval, 'Mine', 'swhitmore')).toBe(true);
  expect(passesFilter(approval, 'Waiting', 'swhitmore')).toBe(false);
  expect(passesFilter(approval, 'Waiting', 'dhepworth')).toBe(true);
  expect(passesFilter(a(Approval), 'Waiting', '')).toBe(false);
  expect([isInChain(chain(''), 'user0'), isInChain(chain(''), 'user1')]).toEqual([true, false]);
});

it('reads only the placeholder dates of the back office as missing', () => {
  const datesOf = (date: string) => [
    approvalTable.read({ dueDate: date }).dueDate,
    approvalDocumentLineTable.read({ itemDate: date }).itemDate,
  ];
  for (const none of ['0001-01-01T00:00:00', '1900-01-01T00:00:00', '1899-12-30T00:00:00'])
    expect(datesOf(none)).toEqual([null, null]);
  expect(datesOf('1899-12-30T00:00:00Z')).toEqual(['1899-12-30T00:00:00Z', '1899-12-30T00:00:00Z']);
});

it.each([
  ['Final Approval', 'secondary'],
  ['REJECTED', 'danger'],
  ['', 'warning'],
  ['Recalled', undefined],
])('shows "%s" in %s', (status, color) => {
  expect(getStatusColor(status)).toBe(color);
});
