import { ApprovalAction } from '../../../infrastructure/enums/approvals';
import type { ButtonColour } from '../../../services/overlays/marlo-alert.service';

/** How an action is presented. */
export interface ApprovalActionDisplayProperties {
  readonly color: ButtonColour;
  /** The text of its button. */
  readonly name: string;
  /** Names the action in messages: "Your Approval was processed successfully". */
  readonly description: string;
}

export const actionProperties: Record<ApprovalAction, ApprovalActionDisplayProperties> = {
  [ApprovalAction.approve]: { color: 'primary', name: 'Approve', description: 'Approval' },
  [ApprovalAction.finalApprove]: { color: 'primary', name: 'Final Approve', description: 'Final Approval' },
  [ApprovalAction.complete]: { color: 'success', name: 'Complete', description: 'Completion' },
  [ApprovalAction.recall]: { color: 'warning', name: 'Recall', description: 'Recall' },
  [ApprovalAction.reject]: { color: 'danger', name: 'Reject', description: 'Rejection' },
  [ApprovalAction.email]: { color: 'secondary', name: 'Email', description: 'Email Request' },
};
