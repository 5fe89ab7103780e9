/** What a date mode is made of: what it counts from, and which way. */
export const TaskDateModeBitValue = {
  start: 1,
  end: 2,
  /** A mode with both counts from the start and to the end. */
  duration: 3,
  sequential: 4,
  endOrSequential: 6,
  project: 16,
  section: 32,
  prevItem: 64,
} as const;

/** How the dates of a task are found. */
export const TaskDateMode = {
  fixed: 0,
  projectStart: 17,
  projectDuration: 19,
  projectEnd: 18,
  sectionStart: 33,
  sectionDuration: 35,
  sectionEnd: 34,
  sectionSequential: 36,
  prevItemStart: 65,
  prevItemDuration: 67,
  prevItemEnd: 66,
  prevItemSequential: 68,
} as const;
export type TaskDateMode = (typeof TaskDateMode)[keyof typeof TaskDateMode];
