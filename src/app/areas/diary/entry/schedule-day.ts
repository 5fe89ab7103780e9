import { localDay, readDate } from '../../../infrastructure/utils/dates';
import type { DiaryEntry } from './diary-entry';

/** The entries that begin on a day, in their order. */
export interface ScheduleDay {
  /** As "yyyy-MM-dd". */
  readonly date: string;
  readonly entries: readonly DiaryEntry[];
}

/** The days that have entries, oldest first. Entries without a start are left out. */
export function groupByDay(entries: readonly DiaryEntry[]): ScheduleDay[] {
  const dated = entries.flatMap(entry => {
    const start = readDate(entry.startDate);
    return start ? [{ entry, start }] : [];
  });
  dated.sort((a, b) => a.start.getTime() - b.start.getTime());
  const days = Map.groupBy(dated, ({ start }) => localDay(start));
  return Array.from(days, ([date, group]) => ({ date, entries: group.map(({ entry }) => entry) }));
}

/** The day a schedule opens on: that of the active entry, else today or the next day with entries. */
export function relevantDay<D extends ScheduleDay>(
  days: readonly D[],
  active: DiaryEntry | null,
  now = new Date(),
): D | undefined {
  const today = localDay(now);
  const ofActive = active ? days.find(({ entries }) => entries.some(({ id }) => id === active.id)) : undefined;
  return ofActive ?? days.find(({ date }) => date >= today);
}
