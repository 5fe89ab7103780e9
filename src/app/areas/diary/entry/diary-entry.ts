import { immerable } from 'immer';
import { type Kind, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import { dateFromBackOffice } from '../../../infrastructure/utils/back-office-texts';
import { formatDate, localDay, readDate } from '../../../infrastructure/utils/dates';
import { type Html, linesAsHtml } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { uuid } from '../../../infrastructure/utils/uuid';
import { customPrefix, DiaryEntryType, isCustomType, opportunityEventTypes } from './entry-type';

/** An entry of the user's diary. `duration` determines when it ends, not `rawEnd`. */
export class DiaryEntry {
  static readonly [immerable] = true;
  uuid = uuid();
  companyUuid = '';
  /** Null until the back office has the entry. */
  id: number | null = null;
  /** The back office's row version. */
  updatedAt: number | null = null;
  startDate = '';
  /** The end as received from the back office. */
  rawEnd = '';
  /** A date and time of which only the local time counts: 00:30 on any day means half an hour. */
  duration = '';
  purpose = '';
  entryType = '';
  notes: string | null = null;
  /** The staff reference of an employee. */
  arrangedFor = '';
  quoteNo = 0;
  /** The contract's number. */
  refNo = '';
  functionType = '';
  /** "C" for a customer, "O" for a supplier. */
  companyType = '';
  companyRef = '';
  companyName = '';
  /** The opportunity or task behind the entry. */
  entrySourceId = 0;
  taskListId = 0;
  address1 = '';
  address2 = '';
  addressTown = '';
  addressCounty = '';
  addressPostCode = '';
  /** The colour of its type. Not stored. */
  color = '';

  get durationInMinutes(): number {
    const length = readDate(this.duration);
    return length ? length.getHours() * 60 + length.getMinutes() : 0;
  }

  /** All-day entries start at midnight and have no duration. */
  get allDay(): boolean {
    const start = readDate(this.startDate);
    return !!start && start.getHours() + start.getMinutes() === 0 && this.durationInMinutes === 0;
  }

  /** Null for all-day entries and for those without a duration. */
  get endDate(): Date | null {
    const start = readDate(this.startDate);
    return start && this.duration && !this.allDay ? new Date(start.getTime() + this.durationInMinutes * 60_000) : null;
  }

  get endTime(): string {
    return formatDate(this.endDate, 'HH:mm');
  }

  get isCustom(): boolean {
    return isCustomType(this.entryType);
  }

  get isOpportunity(): boolean {
    return opportunityEventTypes.has(this.entryType.toUpperCase());
  }

  get isTask(): boolean {
    return this.entryType.toUpperCase() === DiaryEntryType.task;
  }

  get entryTypeDescription(): string {
    return this.entryType.replace(customPrefix, '');
  }

  /** The notes as safe HTML, with a blank line for each line break. */
  get notesHTML(): Html {
    return linesAsHtml(this.notes?.trim() ?? '', 2);
  }

  get addressJoined(): string {
    const { address1, address2, addressTown, addressCounty, addressPostCode } = this;
    const parts = [address1, address2, addressTown, addressCounty, addressPostCode];
    return parts.filter(part => !stringIsNullOrEmpty(part)).join(', ');
  }

  isPast(now = new Date()): boolean {
    if (this.allDay) return localDay(this.startDate) < localDay(now);
    const end = this.endDate;
    return !!end && end < now;
  }
}

/** Writes a date like the back office does, so that a value picked again is no change. */
export function asReceived(date: Date): string {
  return formatDate(date, "yyyy-MM-dd'T'HH:mm:00");
}

/** The value of `duration` for a number of minutes. */
export function durationOf(minutes: number): string {
  return asReceived(new Date(1970, 1, 1, 0, minutes));
}

/** Reads placeholders for "no date" as "". */
const start: Kind<string> = { ...text, read: value => dateFromBackOffice(text.read(value)) };

/** Moves durations without a time zone to a day without a clock change, on which every time of day exists. */
const length: Kind<string> = {
  ...text,
  read: value => String(value ?? '').replace(/^\d{4}-\d\d-\d\d(?=T[\d:.]+$)/, '1970-02-01'),
};

export const diaryEntryTable = new Table(
  TableName.diaryEntry,
  () => new DiaryEntry(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', orNone(number)),
    startDate: column('startDate', start),
    companyRef: column('companyRef', text),
    companyName: column('companyName', text),
    arrangedFor: column('arrangedFor', text),
    purpose: column('purpose', text),
    endDate: column('rawEnd', text),
    duration: column('duration', length),
    updatedAt: column('updatedAt', orNone(number)),
    companyUuid: column('companyUuid', text),
    eventType: column('entryType', text),
    notes: column('notes', orNone(text)),
    quoteNo: column('quoteNo', number),
    refNo: column('refNo', text),
    companyType: column('companyType', text),
    entrySourceId: column('entrySourceId', number),
    functionType: column('functionType', text),
    taskListId: column('taskListId', number),
    address1: column('address1', text),
    address2: column('address2', text),
    addressTown: column('addressTown', text),
    addressCounty: column('addressCounty', text),
    addressPostCode: column('addressPostCode', text),
  }),
);
