import { immerable } from 'immer';
import type { SqlValue } from '../../../infrastructure/database/sql';
import { code, flag, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withLineFeeds } from '../../../infrastructure/utils/back-office-texts';
import { stringEqualsIgnoreCase, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { uuid } from '../../../infrastructure/utils/uuid';
import { dateOrNone } from '../../../services/reference/date-or-none';
import { TaskDateMode } from './date-mode';
import {
  TaskRecurrenceMonthMode,
  TaskRecurrenceMonthWeekNumber,
  TaskRecurrencePattern,
  TaskRecurrenceWeekDay,
  TaskRecurrenceYearMode,
} from './recurrence';

/** An item of a task list: the root, a section, a task, a recurring task or one of its occurrences. */
export class Task {
  static readonly [immerable] = true;
  uuid = uuid();
  companyUuid = '';
  /** The list that the item belongs to. */
  relatedDocServerId = 0;
  relatedDocType: TaskDocumentType = TaskDocumentType.contract;
  /** The back office's id: 0 for the root, none until the back office has the item. */
  serverId: number | null = null;
  rowVersion: number | null = null;
  itemRef = '';
  /** Null if it has no text of its own, '' if the user has deleted the text. */
  multilineText: string | null = null;
  /** The staff reference of an employee. */
  assignedTo: string | null = null;
  completePercent = 0;
  startDate: string | null = null;
  endDate: string | null = null;
  completed = false;
  completeDate: string | null = null;
  itemNumber: number | null = null;
  /** The `serverId` of the parent; 0 for the root and its children. */
  prevLevel = 0;
  /** A section, which groups other items. */
  nestedSection = false;
  /** A recurring task, whose occurrences the back office creates. */
  compNew = false;
  /** In days, like the offsets. */
  duration = 0;
  startOffset = 0;
  dateMode: TaskDateMode = TaskDateMode.fixed;
  addToDiary = false;
  autoAssign = false;
  title: string | null = null;
  sortOrder = 0;
  textFileNo: number | null = null;
  endOffset = 0;
  /** One occurrence of a recurring task. */
  compItem = false;
  recDuration = 0;
  recPattern: TaskRecurrencePattern = TaskRecurrencePattern.daily;
  /** The interval between occurrences, in days, weeks, months or years. */
  recRepeat = 0;
  recWeekdays = false;
  recMonday = false;
  recTuesday = false;
  recWednesday = false;
  recThursday = false;
  recFriday = false;
  recSaturday = false;
  recSunday = false;
  recMonthMode: TaskRecurrenceMonthMode | null = TaskRecurrenceMonthMode.none;
  recDayOfMonth: number | null = 0;
  recMonthWeekNo: TaskRecurrenceMonthWeekNumber | null = TaskRecurrenceMonthWeekNumber.first;
  recMonthWeekDay: TaskRecurrenceWeekDay | null = TaskRecurrenceWeekDay.day;
  recYearMode: TaskRecurrenceYearMode | null = TaskRecurrenceYearMode.none;
  /** January is 0. */
  recMonthOfYear: number | null = 0;
  quoteNo = 0;
  /**
   * The linked cost item: "Tender Variation" and "Tender Item Ref" on screen. Variation 0 is the contract itself.
   * Without a link, all three fields are empty.
   */
  vivovOvevavItemNum: number | null = 0;
  vivovOvevavItemRef: string | null = '';
  vivovOvevavVariationNumber: number | null = 0;
  address1 = '';
  address2 = '';
  addressTown = '';
  addressCounty = '';
  addressPostCode = '';

  /** Whether this is the root, which stands for the document itself. */
  get isTopLevel(): boolean {
    return this.serverId === 0 && this.prevLevel === 0;
  }

  /** The item's name in lists: the first line of its text, or else its title or reference. */
  get displayText(): string {
    const [first = '', ...others] = this.multilineText?.split('\n') ?? [];
    if (stringIsNullOrEmpty(first)) return this.title || this.itemRef;
    return first.trim() + (others.length ? '...' : '');
  }

  /** From 0 to 1. */
  get progress(): number {
    return this.completed ? 1 : this.completePercent / 100;
  }

  get addressWithLineBreaks(): string {
    const { address1, address2, addressTown, addressCounty, addressPostCode } = this;
    const lines = [address1, address2, addressTown, addressCounty, addressPostCode];
    return lines.filter(line => !stringIsNullOrEmpty(line)).join('\n') || '(none)';
  }

  static fromServerResponse(entry: TaskEntry): Task {
    const flags = taskFlags.map(name => [name, Number(entry[name])] as const);
    const task = taskTable.read({
      ...entry,
      ...Object.fromEntries(flags),
      uuid: uuid(),
      serverId: entry.id ?? null,
      sortOrder: entry.orderBy ?? null,
    });
    task.multilineText = withLineFeeds(task.multilineText ?? '');
    task.multilineText = ownTextOf(task);
    if (stringIsNullOrEmpty(task.vivovOvevavItemRef) && !task.vivovOvevavVariationNumber)
      task.vivovOvevavItemNum = task.vivovOvevavItemRef = task.vivovOvevavVariationNumber = null;
    return task;
  }
}

/** The task's own text. If it has none, the back office sends the title instead. */
export function ownTextOf({ multilineText, title }: Task): string | null {
  return stringEqualsIgnoreCase(multilineText, title) ? null : multilineText;
}

/** A task as the back office sends it: like the columns, plus `id` and `orderBy`. Flags are 1 (true) or 2 (false). */
export type TaskEntry = Readonly<Partial<Record<TaskColumn | 'id' | 'orderBy', SqlValue>>>;
type TaskColumn = (typeof taskTable.columns)[number];

export const taskTable = new Table(
  TableName.task,
  () => new Task(),
  column => ({
    uuid: column('uuid', text),
    companyUuid: column('companyUuid', text),
    relatedDocServerId: column('relatedDocServerId', number),
    relatedDocType: column('relatedDocType', code(TaskDocumentType)),
    serverId: column('serverId', orNone(number)),
    rowVersion: column('rowVersion', orNone(number)),
    itemRef: column('itemRef', text),
    multilineText: column('multilineText', orNone(text)),
    assignedTo: column('assignedTo', orNone(text)),
    completePercent: column('completePercent', number),
    startDate: column('startDate', dateOrNone),
    endDate: column('endDate', dateOrNone),
    completed: column('completed', flag),
    completeDate: column('completeDate', dateOrNone),
    itemNumber: column('itemNumber', orNone(number)),
    prevLevel: column('prevLevel', number),
    nestedSection: column('nestedSection', flag),
    compNew: column('compNew', flag),
    duration: column('duration', number),
    startOffset: column('startOffset', number),
    dateMode: column('dateMode', code(TaskDateMode)),
    addToDiary: column('addToDiary', flag),
    autoAssign: column('autoAssign', flag),
    title: column('title', orNone(text)),
    sortOrder: column('sortOrder', number),
    textFileNo: column('textFileNo', orNone(number)),
    endOffset: column('endOffset', number),
    compItem: column('compItem', flag),
    recDuration: column('recDuration', number),
    recPattern: column('recPattern', code(TaskRecurrencePattern)),
    recRepeat: column('recRepeat', number),
    recWeekdays: column('recWeekdays', flag),
    recMonday: column('recMonday', flag),
    recTuesday: column('recTuesday', flag),
    recWednesday: column('recWednesday', flag),
    recThursday: column('recThursday', flag),
    recFriday: column('recFriday', flag),
    recSaturday: column('recSaturday', flag),
    recSunday: column('recSunday', flag),
    recMonthMode: column('recMonthMode', orNone(code(TaskRecurrenceMonthMode))),
    recDayOfMonth: column('recDayOfMonth', orNone(number)),
    recMonthWeekNo: column('recMonthWeekNo', orNone(code(TaskRecurrenceMonthWeekNumber))),
    recMonthWeekDay: column('recMonthWeekDay', orNone(code(TaskRecurrenceWeekDay))),
    recYearMode: column('recYearMode', orNone(code(TaskRecurrenceYearMode))),
    recMonthOfYear: column('recMonthOfYear', orNone(number)),
    quoteNo: column('quoteNo', number),
    vivovOvevavItemNum: column('vivovOvevavItemNum', orNone(number)),
    vivovOvevavItemRef: column('vivovOvevavItemRef', orNone(text)),
    vivovOvevavVariationNumber: column('vivovOvevavVariationNumber', orNone(number)),
    address1: column('address1', text),
    address2: column('address2', text),
    addressTown: column('addressTown', text),
    addressCounty: column('addressCounty', text),
    addressPostCode: column('addressPostCode', text),
  }),
);

const blank = new Task();
const taskFlags = taskTable.columns.filter(name => typeof blank[name] === 'boolean');
