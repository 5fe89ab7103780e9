import type { CalendarOptions, EventInput } from 'fullcalendar';
import enGb from 'fullcalendar/locales/en-gb';
import timeGrid from 'fullcalendar/timegrid';
import { getContrastingTextColor } from '../../../infrastructure/utils/colours';
import type { DiaryEntry } from '../entry/diary-entry';
import { clockTimesOf } from './week';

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
  slotHeaderFormat: clockTime,
  eventTimeFormat: clockTime,
  dayRowClass: 'all-day',
  allDayDividerClass: 'divider',
  slotLaneClass: slot => (slot.isMinor ? '' : 'hour'),
  slotHeaderInnerClass: 'label',
  allDayHeaderInnerClass: 'label',
  eventDidMount: ({ el }) => new ResizeObserver(sizes => sizes.forEach(fitLines)).observe(el),
  eventInnerClass: 'text',
  eventTimeClass: 'time',
  eventTitleClass: 'title',
  nowIndicatorLineClass: 'now',
};

/** Sets how many whole lines fit into an event. CSS needs this number to end the text with an ellipsis. */
function fitLines({ target, contentRect }: ResizeObserverEntry): void {
  const lines = Math.max(Math.floor(contentRect.height / parseFloat(getComputedStyle(target).lineHeight)), 1);
  (target as HTMLElement).style.setProperty('--lines', String(lines));
  target.toggleAttribute('data-one-line', lines === 1);
}

export function eventOf(entry: DiaryEntry): EventInput {
  return {
    id: entry.uuid,
    title: entry.purpose,
    ...clockTimesOf(entry),
    allDay: entry.allDay,
    color: entry.color,
    contrastColor: getContrastingTextColor(entry.color),
  };
}

function clockTime({ date }: { date: { hour: number; minute: number } }): string {
  return [date.hour, date.minute].map(part => String(part).padStart(2, '0')).join(':');
}
