import { Component, ElementRef, inject, input, type OnDestroy, type OnInit, ViewEncapsulation } from '@angular/core';
import { Calendar, joinClassNames } from 'fullcalendar';
import { localDay } from '../../../infrastructure/utils/dates';
import type { DiaryEntry } from '../entry/diary-entry';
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
export class DayGridComponent implements OnInit, OnDestroy {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly entry = input.required<DiaryEntry>();
  readonly group = input.required<readonly DiaryEntry[]>();

  private calendar!: Calendar;

  ngOnInit(): void {
    this.calendar = new Calendar(this.host, {
      ...commonOptions,
      initialView: 'timeGridDay',
      initialDate: localDay(this.entry().startDate),
      scrollTime: scrollTimeOfDay(this.entry()),
      dayHeaders: false,
      dayLaneClass: 'day',
      dayCellClass: 'day',
      eventClass: ({ event, isShort }) => joinClassNames('diary-event', (isShort || event.allDay) && 'one-line'),
      events: this.group().map(eventOf),
    });
    this.calendar.render();
  }

  ngOnDestroy(): void {
    this.calendar.destroy();
  }
}
