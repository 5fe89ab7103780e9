import { Component, computed, inject, input, model } from '@angular/core';
import { IonCheckbox, IonProgressBar, IonSpinner } from '@ionic/angular';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import type { FieldOptions } from '../../../components/mlo-select/field-options';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { OpenTaskList } from '../list/open-task-list';
import { TaskDateMode } from '../task/date-mode';
import type { Task } from '../task/task';
import { calculateStartAndEndDates, isDurationMode, referencesOf, withDurationOfDates } from './date-rules';
import { TaskDateModePickListItems } from './task-choices';
import { TaskLinks } from './task-links';

/** The main fields of a task. Each change also updates the values that depend on it. */
@Component({
  selector: 'app-task-details',
  imports: [
    IonCheckbox,
    IonProgressBar,
    IonSpinner,
    MarloDatePickerComponent,
    MarloFormFieldComponent,
    MarloInputComponent,
    MarloSelectComponent,
  ],
  templateUrl: './task-details.component.html',
  styleUrls: ['../../../components/line-fields.css', './task-details.component.css'],
  host: { class: 'mlo-form' },
})
export class TaskDetailsComponent {
  private readonly identities = inject(MarloIdentityService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly links = inject(TaskLinks);

  readonly list = input.required<OpenTaskList>();
  readonly task = model.required<Task>();
  readonly employees = input.required<FieldOptions>();
  readonly gettingItemRef = input.required<boolean>();

  protected readonly dateModePickList = TaskDateModePickListItems;
  protected readonly readonly = computed(() => this.task().compItem);
  protected readonly showVivovOvevavFields = computed(() => this.links.isOffered(this.task(), this.list()));
  protected readonly showsVariation = computed(() => this.list().documentType() === TaskDocumentType.contract);
  protected readonly datesEnabled = computed(() => this.task().dateMode === TaskDateMode.fixed);
  protected readonly durationDisabled = computed(() => isDurationMode(this.task().dateMode));

  protected edit(changes: Partial<Task>): void {
    this.task.update(task => withChanges(task, changes));
  }

  /**
   * For changes that affect the task's dates, which are then recalculated. If they can't be, the task stays as it is.
   */
  protected reschedule(changes: Partial<Task>): void {
    const changed = withChanges(this.task(), changes);
    const references = referencesOf(changed, this.list().tree()!, this.list().document());
    try {
      this.task.set(withDurationOfDates(calculateStartAndEndDates(changed, references)));
    } catch (error) {
      this.toasts.reportError(error);
    }
  }

  protected dateChanged(changes: Partial<Task>): void {
    this.task.update(task => withDurationOfDates(withChanges(task, changes)));
  }

  protected async variationChanged(variationNumber: number): Promise<void> {
    const changed = await this.links.withVariation(this.task(), variationNumber);
    const { vivovOvevavVariationNumber, vivovOvevavItemRef, vivovOvevavItemNum } = changed;
    this.edit({ vivovOvevavVariationNumber, vivovOvevavItemRef, vivovOvevavItemNum });
  }

  protected itemRefChanged(itemReference: string): void {
    this.task.update(task => this.links.withItem(task, itemReference));
  }

  /** Assigns the task to whoever the document is assigned to, or else to the user, if that is a known employee. */
  protected autoAssignChanged(autoAssign: boolean): void {
    this.edit({ autoAssign });
    if (!autoAssign) return;
    const wanted = this.list().document().assignedTo || this.identities.identity()?.brimleyUserId;
    const employee = this.employees()
      .options()
      ?.find(({ value }) => String(value).toLowerCase() === wanted?.toLowerCase());
    if (employee) this.edit({ assignedTo: String(employee.value) });
  }

  protected completeChanged(completed: boolean): void {
    this.edit(completed ? { completed, completeDate: new Date().toISOString() } : { completed });
  }
}
