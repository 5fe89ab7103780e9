import type { Opportunity } from '../../../services/reference/opportunity';

export type EditorTab = 'details' | 'dates' | 'client' | 'notes';

/** Result of the editor: the opportunity as saved in the back office, or the action that the user chose for it. */
export interface EditorOutcome {
  readonly kind: 'saved' | 'tasks' | 'duplicate' | 'delete';
  readonly opportunity: Opportunity;
}
