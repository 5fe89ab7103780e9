import type { CalendarOptions, EventInput } from 'fullcalendar';
import enGb from 'fullcalendar/locales/en-gb';
import timeGrid from 'fullcalendar/timegrid';
import { getContrastingTextColor } from '../../../infrastructure/utils/colours';
import { formatDate, formatForCalendar } from '../../../infrastructure/utils/dates';
import type { DiaryEntry } from '../entry/diary-entry';

/** Options shared by the week and the day view. The styles are in diary-calendar.css. */
export const commonOptions: CalendarOptions = {
  plugins: [timeGrid],
  locale: enGb,
  height: '100%',
  nowIndicator: true,
  displayEventEnd: false,
  defaultTimedEventDuration: '00:30',
  slotMinHeight: 30,
  eventMinHeight: 30,
  allDayText: 'all day',
  slotHeaderFormat: formatForCalendar,
  eventTimeFormat: formatForCalendar,
  dayRowClass: 'all-day',
  allDayDividerClass: 'divider',
  slotLaneClass: slot => (slot.isMinor ? '' : 'hour'),
  slotHeaderInnerClass: 'label',
  allDayHeaderInnerClass: 'label',
  eventTimeClass: 'time',
  eventTitleClass: 'title',
  nowIndicatorLineClass: 'now',
};

/** Uses times without a time zone, so that an hour keeps its height on days when the clocks change. */
export function eventOf(entry: DiaryEntry): EventInput {
  const start = formatDate(entry.startDate, "yyyy-MM-dd'T'HH:mm");
  const minutes = entry.durationInMinutes;
  return {
    id: entry.uuid,
    title: entry.purpose,
    start,
    allDay: entry.allDay,
    color: entry.color,
    contrastColor: getContrastingTextColor(entry.color),
    ...(minutes && { end: new Date(Date.parse(`${start}Z`) + minutes * 60_000).toISOString().slice(0, 16) }),
  };
}
