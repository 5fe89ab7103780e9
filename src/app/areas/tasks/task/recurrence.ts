export const TaskRecurrencePattern = { daily: 0, weekly: 1, monthly: 2, yearly: 3 } as const;
export type TaskRecurrencePattern = (typeof TaskRecurrencePattern)[keyof typeof TaskRecurrencePattern];

export const TaskRecurrenceMonthMode = { none: 0, specificDate: 1, calculated: 2 } as const;
export type TaskRecurrenceMonthMode = (typeof TaskRecurrenceMonthMode)[keyof typeof TaskRecurrenceMonthMode];

export const TaskRecurrenceYearMode = { none: 0, specificDate: 1, calculated: 2 } as const;
export type TaskRecurrenceYearMode = (typeof TaskRecurrenceYearMode)[keyof typeof TaskRecurrenceYearMode];

export const TaskRecurrenceMonthWeekNumber = { first: 0, second: 1, third: 2, fourth: 3, last: 4 } as const;
export type TaskRecurrenceMonthWeekNumber =
  (typeof TaskRecurrenceMonthWeekNumber)[keyof typeof TaskRecurrenceMonthWeekNumber];

/** `day` is any day, `weekday` one from Monday to Friday. */
export const TaskRecurrenceWeekDay = {
  day: 0,
  weekday: 1,
  sunday: 2,
  monday: 3,
  tuesday: 4,
  wednesday: 5,
  thursday: 6,
  friday: 7,
  saturday: 8,
} as const;
export type TaskRecurrenceWeekDay = (typeof TaskRecurrenceWeekDay)[keyof typeof TaskRecurrenceWeekDay];
