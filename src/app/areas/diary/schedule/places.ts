import type { DiaryEntry } from '../entry/diary-entry';
import type { ScheduleDay } from '../entry/schedule-day';

/* No text of the schedule wraps, so every place is known before anything is drawn. All in rem. */

/** A day with its place in the schedule. */
export interface PlacedDay extends ScheduleDay {
  readonly top: number;
  readonly bottom: number;
}

const heightOfHeader = 2.5;

/** Tasks have a line more where their address is shown. */
export function heightOf({ isTask }: DiaryEntry, showsAddress: boolean): number {
  return isTask && showsAddress ? 5 : 3.75;
}

export function placeDays(days: readonly ScheduleDay[], showsAddress: boolean): PlacedDay[] {
  let bottom = 0;
  return days.map(day => {
    const top = bottom;
    bottom += day.entries.reduce((sum, entry) => sum + heightOf(entry, showsAddress), heightOfHeader);
    return { ...day, top, bottom };
  });
}
