import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay, localMoment, readDate } from '../../../infrastructure/utils/dates';
import type { Contract } from '../../../services/reference/contract';
import { minutesOf, timeOfDay } from './time-of-day';
import { type TimeSheet, TimeSheetLine } from './time-sheet';

/** The day of a new line, relative to the line that it follows. */
export type NextLine = 'before' | 'sameDay' | 'after';

const days = { before: -1, sameDay: 0, after: 1 };

/** Creates the first line of a sheet, which is added once the user has finished it. */
export function createFirstLine(
  sheet: TimeSheet,
  defaultContract: Contract | null,
  variationNumber: number | null,
): TimeSheetLine {
  return withChanges(new TimeSheetLine(), {
    timeSheetUuid: sheet.uuid,
    employeeId: sheet.employeeId,
    date: sheet.date || localMoment(new Date()),
    ...(defaultContract && {
      contractId: defaultContract.uuid,
      contractNumber: defaultContract.contractNumber,
      contractType: defaultContract.contractType,
      siteReference: defaultContract.siteReference,
      variationNumber,
    }),
  });
}

/** Creates a line with the values of another one, which is added once the user has finished it. */
export function createNextLine(sheet: TimeSheet, source: TimeSheetLine, place: NextLine): TimeSheetLine {
  const date = readDate(source.date) ?? readDate(sheet.date) ?? new Date();
  date.setDate(date.getDate() + days[place]);
  const { employeeId, contractId, contractNumber, contractType, siteReference, variationNumber } = source;
  const { itemReference, description, units, rate, lineType } = source;
  return withChanges(new TimeSheetLine(), {
    timeSheetUuid: sheet.uuid,
    ...{ employeeId, contractId, contractNumber, contractType, siteReference, variationNumber },
    ...{ itemReference, description, units, rate, lineType },
    ...hourAfter(source.endTime),
    date: localDay(date), // sent from another time zone, midnight could be the day before
  });
}

function hourAfter(endTime: string): Partial<TimeSheetLine> {
  const minutes = minutesOf(endTime);
  return minutes === null ? {} : { startTime: timeOfDay(minutes), endTime: timeOfDay(minutes + 60) };
}

/** Replaces the line with the same `uuid`, or adds a new one after the others of its day. */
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
