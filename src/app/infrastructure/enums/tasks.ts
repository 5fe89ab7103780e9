/** What a task list belongs to. */
export const TaskDocumentType = {
  contract: 1,
  opportunity: 2,
  quote: 3,
} as const;
export type TaskDocumentType = (typeof TaskDocumentType)[keyof typeof TaskDocumentType];
