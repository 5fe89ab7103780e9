/** The bits of a date mode: what the dates depend on, and how. */
export const TaskDateModeBitValue = {
  start: 1,
  end: 2,
  /** `start` and `end` together: the dates span from one to the other. */
  duration: 3,
  sequential: 4,
  endOrSequential: 6,
  project: 16,
  section: 32,
  prevItem: 64,
} as const;

/** How a task's dates are calculated. */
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
