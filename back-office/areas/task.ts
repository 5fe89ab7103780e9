import { TaskDateMode } from '../../src/app/areas/tasks/task/date-mode.ts';
import {
  TaskRecurrenceMonthMode,
  TaskRecurrenceMonthWeekNumber,
  TaskRecurrencePattern,
  TaskRecurrenceWeekDay,
  TaskRecurrenceYearMode,
} from '../../src/app/areas/tasks/task/recurrence.ts';
import { type BodyOf, moment, number, oneOf, optional, orNull, text } from '../body.ts';

/** The codes for yes and no in messages about tasks. */
export const yes = 1;
export const no = 2;
const yesOrNo = oneOf({ yes, no });

/** A task as it is sent. */
export const taskFields = {
  id: orNull(number),
  rowVersion: orNull(number),
  itemRef: text,
  multilineText: orNull(text),
  assignedTo: orNull(text),
  completePercent: number,
  startDate: orNull(moment),
  endDate: orNull(moment),
  completed: yesOrNo,
  completeDate: orNull(moment),
  itemNumber: orNull(number),
  prevLevel: number,
  nestedSection: yesOrNo,
  compNew: yesOrNo,
  duration: number,
  startOffset: number,
  dateMode: oneOf(TaskDateMode),
  addToDiary: yesOrNo,
  autoAssign: yesOrNo,
  title: orNull(text),
  orderBy: number,
  textFileNo: orNull(number),
  endOffset: number,
  compItem: yesOrNo,
  recDuration: number,
  recPattern: oneOf(TaskRecurrencePattern),
  recRepeat: number,
  recWeekdays: yesOrNo,
  recMonday: yesOrNo,
  recTuesday: yesOrNo,
  recWednesday: yesOrNo,
  recThursday: yesOrNo,
  recFriday: yesOrNo,
  recSaturday: yesOrNo,
  recSunday: yesOrNo,
  recMonthMode: orNull(oneOf(TaskRecurrenceMonthMode)),
  recDayOfMonth: orNull(number),
  recMonthWeekNo: orNull(oneOf(TaskRecurrenceMonthWeekNumber)),
  recMonthWeekDay: orNull(oneOf(TaskRecurrenceWeekDay)),
  recYearMode: orNull(oneOf(TaskRecurrenceYearMode)),
  recMonthOfYear: orNull(number),
  /** The number of the list. */
  quoteNo: number,
  /** Sent for items that have a position in the tree, but not stored. */
  treeLevel: optional(number),
  vivovOvevavItemNum: number,
  vivovOvevavItemRef: text,
  vivovOvevavVariationNumber: number,
};

export type SentTask = BodyOf<typeof taskFields>;

/** A task as the back office stores and returns it: with dates in local time, and the address of its site. */
export interface Task extends Omit<
  SentTask,
  | 'id'
  | 'rowVersion'
  | 'treeLevel'
  | 'title'
  | 'multilineText'
  | 'assignedTo'
  | 'startDate'
  | 'endDate'
  | 'completeDate'
> {
  id: number;
  rowVersion: number;
  title: string;
  /** The title, if the item has no text of its own. */
  multilineText: string;
  assignedTo: string;
  startDate: string;
  endDate: string;
  completeDate: string;
  address1: string;
  address2: string;
  addressTown: string;
  addressCounty: string;
  addressPostCode: string;
}

/** Stands for a missing date. */
export const noTaskDate = '1900-01-01';

/** Converts a date that has a time zone to local time in the UK, as tasks store it. */
export function officeTime(sent: string | null): string {
  if (sent === null) return noTaskDate;
  if (!/(Z|[+-]\d\d:\d\d)$/.test(sent)) return sent;
  return new Date(sent).toLocaleString('sv-SE', { timeZone: 'Europe/London' }).replace(' ', 'T');
}

export function blankTask(): Task {
  return {
    ...{ id: 0, rowVersion: 1, itemRef: '', multilineText: '', assignedTo: '', completePercent: 0 },
    ...{ startDate: noTaskDate, endDate: noTaskDate, completed: no, completeDate: '1899-12-30' },
    ...{ itemNumber: null, prevLevel: 0, nestedSection: no, compNew: no, duration: 0, startOffset: 0 },
    ...{ dateMode: TaskDateMode.fixed, addToDiary: no, autoAssign: no, title: '', orderBy: 0, textFileNo: null },
    ...{ endOffset: 0, compItem: no, recDuration: 0, recPattern: TaskRecurrencePattern.daily, recRepeat: 0 },
    ...{ recWeekdays: no, recMonday: no, recTuesday: no, recWednesday: no, recThursday: no, recFriday: no },
    ...{ recSaturday: no, recSunday: no, recMonthMode: 0, recDayOfMonth: 0, recMonthWeekNo: 0, recMonthWeekDay: 0 },
    ...{ recYearMode: 0, recMonthOfYear: 0, quoteNo: 0 },
    ...{ vivovOvevavItemNum: 0, vivovOvevavItemRef: '', vivovOvevavVariationNumber: 0 },
    ...{ address1: '', address2: '', addressTown: '', addressCounty: '', addressPostCode: '' },
  };
}
