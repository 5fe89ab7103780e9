import type { Opportunity } from '../../../services/reference/opportunity';

export type EditorTab = 'details' | 'dates' | 'client' | 'notes';

/** What the editor hands back: the opportunity as the back office has it now, or what the user wants done with it. */
export interface EditorOutcome {
  readonly kind: 'saved' | 'tasks' | 'duplicate' | 'delete';
  readonly opportunity: Opportunity;
}
