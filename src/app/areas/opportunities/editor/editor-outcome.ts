import type { Opportunity } from '../../../services/reference/opportunity';

export type EditorTab = 'details' | 'dates' | 'client' | 'notes';

/** Result of the editor: the opportunity as saved in the back office, a copy to edit, or the action chosen for it. */
export interface EditorOutcome {
  readonly kind: 'saved' | 'copied' | 'tasks' | 'delete';
  readonly opportunity: Opportunity;
}
