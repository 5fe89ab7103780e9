/** The result of an entry's dialog, if the diary has to react to it. */
export type EntryOutcome =
  /** With the id that the back office has returned. */
  | { readonly kind: 'saved'; readonly id: number }
  | { readonly kind: 'removed' }
  /** The user wants to open the opportunity or task list that the entry stands for. */
  | { readonly kind: 'opportunity' }
  | { readonly kind: 'tasks' };
