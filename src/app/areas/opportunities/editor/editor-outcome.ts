import type { Opportunity } from '../../../services/reference/opportunity';
import type { EditedRecord } from '../../../services/relay/edited-record';

export type EditorTab = 'details' | 'dates' | 'client' | 'notes';

/** Result of the editor: the opportunity as saved in the back office, a copy to edit, or the action chosen for it. */
export interface EditorOutcome {
  readonly kind: 'saved' | 'copied' | 'tasks' | 'delete';
  readonly opportunity: Opportunity;
  /** With this, a deletion can find out whether the last change was saved, if its reply was lost. */
  readonly record?: EditedRecord<Opportunity>;
}
