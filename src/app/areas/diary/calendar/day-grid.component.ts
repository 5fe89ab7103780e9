import { Component, effect, ElementRef, inject, input, untracked, ViewEncapsulation } from '@angular/core';
import { Calendar, joinClassNames } from 'fullcalendar';
import { localDay } from '../../../infrastructure/utils/dates';
import type { DiaryEntry } from '../entry/diary-entry';
import { MarloDiaryService } from '../entry/marlo-diary.service';
import { commonOptions, eventOf } from './calendar-events';
import { scrollTimeOfDay } from './week';

/** A calendar of an entry's day. Screen readers skip it, as the entry's details say the same. */
@Component({
  selector: 'app-day-grid',
  template: '',
  styleUrl: './diary-calendar.css',
  encapsulation: ViewEncapsulation.None, // the calendar creates its own elements
  host: { 'aria-hidden': 'true' },
})
export class DayGridComponent {
  readonly entry = input.required<DiaryEntry>();

  constructor() {
    const diary = inject(MarloDiaryService);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(onCleanup => {
      const entry = this.entry();
      const day = localDay(entry.startDate);
      // A later download must not change the calendar alone: the details beside it would still show the old entry.
      const { entries } = untracked(diary.days).find(({ date }) => date === day) ?? { entries: [entry] };
      const calendar = new Calendar(host, {
        ...commonOptions,
        initialView: 'timeGridDay',
        initialDate: day,
        scrollTime: scrollTimeOfDay(entry),
        dayHeaders: false,
        dayLaneClass: 'day',
        dayCellClass: 'day',
        eventClass: ({ event }) => joinClassNames('diary-event', event.allDay && 'one-line'),
        events: entries.map(eventOf),
      });
      calendar.render();
      onCleanup(() => calendar.destroy());
    });
  }
}
