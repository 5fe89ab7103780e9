import { localDay, localMoment, readDate } from '../../../infrastructure/utils/dates';
import { minutesOf, timeOfDay } from './time-of-day';
import { type TimeSheet, TimeSheetLine } from './time-sheet';

/** Where another line is wanted: on the day before the first, or with or after the last. */
export type NextLine = 'before' | 'sameDay' | 'after';

const days = { before: -1, sameDay: 0, after: 1 };

/** A new line for the sheet, copied on from its neighbour. It belongs to the sheet once it is finished. */
export function createNextLine(sheet: TimeSheet, place: NextLine): TimeSheetLine {
  const line = Object.assign(new TimeSheetLine(), { timeSheetUuid: sheet.uuid });
  const source = place === 'before' ? sheet.lines[0] : sheet.lines.at(-1);
  const date = readDate(source?.date) ?? readDate(sheet.date) ?? new Date();
  if (!source) return Object.assign(line, { employeeId: sheet.employeeId, date: sheet.date || localMoment(date) });

  date.setDate(date.getDate() + days[place]);
  const { employeeId, contractId, contractNumber, contractType, siteReference, variationNumber } = source;
  const { itemReference, description, units, rate, lineType } = source;
  return Object.assign(line, {
    ...{ employeeId, contractId, contractNumber, contractType, siteReference, variationNumber },
    ...{ itemReference, description, units, rate, lineType },
    ...hourAfter(source.endTime),
    date: localMoment(date),
  });
}

function hourAfter(endTime: string): Partial<TimeSheetLine> {
  const minutes = minutesOf(endTime);
  return minutes === null ? {} : { startTime: timeOfDay(minutes), endTime: timeOfDay(minutes + 60) };
}

/** Puts a finished line into the place of its former self; a new one goes to its day, after the others there. */
export function putLine(sheet: TimeSheet, line: TimeSheetLine): void {
  const place = sheet.lines.findIndex(({ uuid }) => uuid === line.uuid);
  if (place >= 0) {
    sheet.lines[place] = line;
    return;
  }
  sheet.lines.push(line);
  const day = new Map(sheet.lines.map(({ uuid, date }) => [uuid, localDay(date)]));
  sheet.lines.sort((a, b) => day.get(a.uuid)!.localeCompare(day.get(b.uuid)!));
}
