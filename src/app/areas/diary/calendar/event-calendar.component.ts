import {
  Component,
  effect,
  ElementRef,
  inject,
  input,
  type OnDestroy,
  type OnInit,
  output,
  ViewEncapsulation,
} from '@angular/core';
import { Calendar, type EventInput, type EventSourceFuncInfo, joinClassNames } from 'fullcalendar';
import interaction from 'fullcalendar/interaction';
import { formatOrdinalDate } from '../../../components/pipes/mlo-date.pipe';
import { localDay, startOfDay } from '../../../infrastructure/utils/dates';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { DiaryEntry } from '../entry/diary-entry';
import { entryTypeIsMovable } from '../entry/entry-type';
import { MarloDiaryService } from '../entry/marlo-diary.service';
import { commonOptions, eventOf } from './calendar-events';
import { firstDay, scrollTime, type ShownDays } from './week';

/** An entry that the user has dragged to another time, where the calendar now shows it. */
export interface MovedEntry {
  readonly entry: DiaryEntry;
  readonly start: Date;
}

const dayClass = ({ isToday }: { isToday: boolean }) => joinClassNames('day', isToday && 'today');

/** The entries of a week, hour by hour. */
@Component({
  selector: 'mlo-event-calendar',
  template: '',
  styleUrl: './diary-calendar.css',
  encapsulation: ViewEncapsulation.None, // the calendar creates its own elements
})
export class MarloEventCalendarComponent implements OnInit, OnDestroy {
  private readonly diary = inject(MarloDiaryService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly toasts = inject(MarloToastsService);

  /** Whether movable entries can be dragged. */
  readonly isUnlocked = input.required<boolean>();
  readonly weekShown = output<ShownDays>();
  readonly eventMove = output<MovedEntry>();

  private calendar!: Calendar;
  private wasDropped = false;

  constructor() {
    effect(() => {
      this.diary.days();
      this.redrawEntries();
    });
    effect(() => {
      // The active entry can be in another week if it was moved or activated by a notification.
      const day = localDay(this.diary.activeEntry()?.startDate);
      const { activeStart, activeEnd } = this.calendar.view;
      if (day && (day < localDay(activeStart) || day >= localDay(activeEnd))) this.calendar.gotoDate(day);
    });
    effect(() => this.calendar.setOption('eventStartEditable', this.isUnlocked()));
    effect(() => {
      const active = this.diary.activeEntry() && this.diary.entries().find(entry => this.diary.isActive(entry))?.uuid;
      this.calendar.setOption('eventClass', ({ event, isSelected }) =>
        joinClassNames(
          'diary-event',
          event.allDay && 'one-line',
          event.id === active && 'active',
          isSelected && 'held',
        ),
      );
    });
  }

  ngOnInit(): void {
    const active = this.diary.activeEntry();
    this.calendar = new Calendar(this.host, {
      ...commonOptions,
      plugins: [...commonOptions.plugins!, interaction],
      initialDate: firstDay(this.diary.days(), active),
      scrollTime: scrollTime(active),
      eventInteractive: true,
      eventLongPressDelay: 450,
      dayHeaderAlign: 'center',
      dayHeaderContent: ({ date }) => formatOrdinalDate(date, 'EEE doo'),
      dayHeaderClass: dayClass,
      dayCellClass: dayClass,
      dayLaneClass: dayClass,
      dayHeaderInnerClass: 'label',
      events: (week: EventSourceFuncInfo) => Promise.resolve(this.eventsIn(week)),
      // All-day entries stay all-day, and timed ones keep a time.
      eventAllow: (span, event) => span.allDay === event!.allDay,
      eventClick: ({ event }) => void this.diary.entryTapped(this.entryOf(event.id)!),
      datesSet: ({ start, end }) => this.weekShown.emit({ start, end }),
      eventDragStop: () => {
        // After a long press without a move, the event would stay selected and not open on a tap.
        this.wasDropped = false;
        queueMicrotask(() => this.wasDropped || this.redrawEntries());
      },
      eventDrop: ({ event }) => {
        this.wasDropped = true;
        const entry = this.entryOf(event.id);
        // A download can remove an entry while the user drags it.
        if (entry) this.eventMove.emit({ entry, start: event.start! });
        else this.toasts.info('Entry Removed', 'This entry is no longer in your diary.');
      },
    });
    this.calendar.render();
  }

  ngOnDestroy(): void {
    this.calendar.destroy();
  }

  previous(): void {
    this.calendar.prev();
  }

  next(): void {
    this.calendar.next();
  }

  today(): void {
    this.calendar.today();
  }

  /** Draws all entries at their stored times, which undoes a drag. */
  redrawEntries(): void {
    this.calendar.refetchEvents();
  }

  private entryOf(uuid: string): DiaryEntry | undefined {
    return this.diary.entries().find(entry => entry.uuid === uuid);
  }

  /** Includes the day before, since its entries can run past midnight. */
  private eventsIn({ start, end }: ShownDays): EventInput[] {
    const first = localDay(startOfDay(start, -1));
    const next = localDay(end);
    return this.diary
      .days()
      .filter(({ date }) => date >= first && date < next)
      .flatMap(({ entries }) => entries)
      .map(entry => ({ ...eventOf(entry), ...(!entryTypeIsMovable(entry.entryType) && { startEditable: false }) }));
  }
}
