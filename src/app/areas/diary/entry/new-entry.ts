import { withChanges } from '../../../infrastructure/utils/changes';
import { DiaryEntry, durationOf } from './diary-entry';

/** An entry of 30 minutes, starting at the next full or half hour. */
export function newEntry(fields: Partial<DiaryEntry>, now = new Date()): DiaryEntry {
  return withChanges(new DiaryEntry(), {
    startDate: nextHalfHour(now).toISOString(),
    duration: durationOf(30),
    ...fields,
  });
}

function nextHalfHour(now: Date): Date {
  const start = new Date(now);
  start.setMinutes(now.getMinutes() < 30 ? 30 : 60, 0, 0);
  return start;
}
