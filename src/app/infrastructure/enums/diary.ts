/** What the back office is to do with a diary entry, an opportunity or a task. */
export const DiaryEntryAction = {
  move: 0,
  updateNote: 1,
  edit: 2,
  delete: 3,
} as const;
export type DiaryEntryAction = (typeof DiaryEntryAction)[keyof typeof DiaryEntryAction];
