import { ApprovalAction, ApprovalFilterOption } from '../../../infrastructure/enums/approvals';
import { stringEqualsIgnoreCase } from '../../../infrastructure/utils/text';
import type { Approval, ApprovalUser } from './approval';

const has = (status: string) => (user: ApprovalUser) => stringEqualsIgnoreCase(user.userApprovalStatus, status);

export function hasRejections({ approvalUsers }: Approval): boolean {
  return approvalUsers.some(has('rejected'));
}

export function isInChain({ approvalUsers }: Approval, userId: string | undefined): boolean {
  return approvalUsers.some(user => stringEqualsIgnoreCase(user.approvalChainUserID, userId));
}

const statuses = new Map<ApprovalAction, string>([
  [ApprovalAction.approve, 'approved'],
  [ApprovalAction.finalApprove, 'final approval'],
  [ApprovalAction.reject, 'rejected'],
]);

/** How many times a user has made this decision: the same user can be in the chain more than once. */
export function timesDecided(action: ApprovalAction, { approvalUsers }: Approval, userId: string | undefined): number {
  const decisions = approvalUsers.filter(user => stringEqualsIgnoreCase(user.approvalChainUserID, userId));
  return decisions.filter(has(statuses.get(action) ?? 'none of these')).length;
}

/** The users who have yet to decide; none after a final approval. */
export function outstandingApprovers({ approvalUsers }: Approval): ApprovalUser[] {
  return approvalUsers.some(has('final approval')) ? [] : approvalUsers.filter(has(''));
}

/** Whether a document passes the list's filter for this user. */
export function passesFilter(approval: Approval, filter: ApprovalFilterOption, userId: string | undefined): boolean {
  switch (filter) {
    case ApprovalFilterOption.all:
      return true;
    case ApprovalFilterOption.mine:
      return stringEqualsIgnoreCase(approval.submitterUserID, userId);
    case ApprovalFilterOption.waiting:
      return approval.nextActions.some(user => stringEqualsIgnoreCase(user, userId));
  }
}

const statusColors: Record<string, string> = {
  submitted: 'medium',
  approved: 'primary',
  checked: 'secondary',
  'final approval': 'secondary',
  rejected: 'danger',
  pending: 'warning',
  '': 'warning',
};

/** The theme colour of a decision; undefined for an unknown one. */
export function getStatusColor(status: string): string | undefined {
  return statusColors[status.toLowerCase()];
}
