import type { DiaryEntry } from '../entry/diary-entry';
import type { ScheduleDay } from '../entry/schedule-day';

/* Text in the schedule never wraps, so all positions are known before rendering. They are in rem. */

/** A day with its place in the schedule. */
export interface PlacedDay extends ScheduleDay {
  readonly top: number;
  readonly bottom: number;
}

const heightOfHeader = 2.5;

/** Tasks have an extra line if their address is shown. */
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
