import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { OrdinalPipe } from '../../../components/pipes/ordinal.pipe';
import { PluralisePipe } from '../../../components/pipes/pluralise.pipe';
import { TaskRecurrenceMonthMode, TaskRecurrencePattern, TaskRecurrenceYearMode } from '../task/recurrence';
import type { Task } from '../task/task';
import { withRule } from './recurrence-rules';
import {
  TaskRecurrenceMonthModePickListItems,
  TaskRecurrenceMonthPickListItems,
  TaskRecurrenceMonthWeekNumberPickListItems,
  TaskRecurrencePatternPickListItems,
  TaskRecurrenceWeekDayPickListItems,
  TaskRecurrenceYearModePickListItems,
} from './task-choices';

const units = ['day', 'week', 'month', 'year'];

/** The fields of a recurrence rule, arranged to read as a sentence. */
@Component({
  selector: 'app-task-recurrence',
  imports: [IonCheckbox, MarloInputComponent, MarloSelectComponent, NgTemplateOutlet, OrdinalPipe, PluralisePipe],
  templateUrl: './task-recurrence.component.html',
  styleUrls: ['../../../components/line-fields.css', './task-recurrence.component.css'],
  host: { class: 'mlo-form' },
})
export class TaskRecurrenceComponent {
  readonly task = model.required<Task>();

  protected readonly Pattern = TaskRecurrencePattern;
  protected readonly MonthMode = TaskRecurrenceMonthMode;
  protected readonly YearMode = TaskRecurrenceYearMode;
  protected readonly recursivePatternPickList = TaskRecurrencePatternPickListItems;
  protected readonly recurrenceMonthModePickList = TaskRecurrenceMonthModePickListItems;
  protected readonly recurrenceYearModePickList = TaskRecurrenceYearModePickListItems;
  protected readonly monthWeekNumberPickList = TaskRecurrenceMonthWeekNumberPickListItems;
  protected readonly recurrenceWeekDayPickList = TaskRecurrenceWeekDayPickListItems;
  protected readonly recurrenceMonthPickList = TaskRecurrenceMonthPickListItems;
  protected readonly days = [
    { text: 'MON', field: 'recMonday' },
    { text: 'TUE', field: 'recTuesday' },
    { text: 'WED', field: 'recWednesday' },
    { text: 'THU', field: 'recThursday' },
    { text: 'FRI', field: 'recFriday' },
    { text: 'SAT', field: 'recSaturday' },
    { text: 'SUN', field: 'recSunday' },
  ] as const;

  protected readonly unit = computed(() => units[this.task().recPattern]);
  protected readonly patternDescription = computed(
    () => this.recursivePatternPickList.find(({ value }) => value === this.task().recPattern)?.description ?? '',
  );

  protected dayChanged(day: keyof Task, isDue: boolean): void {
    this.edit({ [day]: isDue });
  }

  protected edit(changes: Partial<Task>): void {
    this.task.update(task => withRule(task, changes));
  }
}
