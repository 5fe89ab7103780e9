import { Component, computed, inject, input, linkedSignal, type OnInit, signal, untracked } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonSpinner,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloActionPickerService } from '../../../components/mlo-action-picker/marlo-action-picker.service';
import { MarloCountedTextComponent } from '../../../components/mlo-counted-text.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { FieldOptions } from '../../../components/mlo-select/field-options';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { confirmBeforeModalCloses, injectCloseModal } from '../../../components/close-modal';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { EditedRecord } from '../../../services/relay/edited-record';
import type { OpenTaskList } from '../list/open-task-list';
import type { Task } from '../task/task';
import { comparable } from '../task/task-request';
import { withDurationOfDates } from './date-rules';
import { setDayAvailability, withRule } from './recurrence-rules';
import { TaskDeletion } from './task-deletion';
import { TaskDetailsComponent } from './task-details.component';
import { TaskLinks } from './task-links';
import { TaskRecurrenceComponent } from './task-recurrence.component';

type TaskSegment = 'details' | 'repeat' | 'text' | 'address';

/** Dialog to edit a task and save it in the back office. Returns true if the list has changed. */
@Component({
  selector: 'mlo-task-edit',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloCountedTextComponent,
    MarloFormFieldComponent,
    MarloIconComponent,
    MarloSegmentsComponent,
    TaskDetailsComponent,
    TaskRecurrenceComponent,
  ],
  providers: [TaskLinks],
  templateUrl: './task-edit.page.html',
  styleUrl: './task-edit.page.css',
})
export class TaskEditPage implements OnInit {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly deletion = inject(TaskDeletion);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  private readonly links = inject(TaskLinks);
  private readonly picker = inject(MarloActionPickerService);
  private readonly toasts = inject(MarloToastsService);
  private readonly close = injectCloseModal();
  private readonly record = new EditedRecord<Task>('rowVersion', comparable);

  readonly list = input.required<OpenTaskList>();
  readonly task = input.required<Task>();

  /** Only another task resets the draft. A change of the company's data must not, so the computation is untracked. */
  protected readonly draft = linkedSignal({
    source: this.task,
    computation: task => untracked(() => this.draftOf(task)),
  });
  protected readonly employees = new FieldOptions(skipServerCall =>
    this.employeeList.refreshPickList(skipServerCall, true),
  );
  /** Single occurrences of a recurring task are read-only. */
  protected readonly readonly = computed(() => this.task().compItem);
  protected readonly isNew = computed(() => this.task().serverId === null);
  protected readonly gettingItemRef = signal(false);
  /** Progress message of a request to the back office. The dialog can't be closed until the request has finished. */
  protected readonly progressMessage = signal<string | null>(null);
  protected readonly maySave = computed(
    () => !this.progressMessage() && !!this.draft().itemRef && !this.links.isChanging(),
  );

  protected readonly showSegment = signal<TaskSegment>('details');
  protected readonly segments = computed(() => {
    const { compNew } = this.task();
    const showsAddress = this.companies.currentCompany()?.showAddressOnTasks;
    return [
      { value: 'details', text: 'Details' } as const,
      ...(compNew ? [{ value: 'repeat', text: 'Recurrence' } as const] : []),
      { value: 'text', text: 'Text' } as const,
      ...(showsAddress ? [{ value: 'address', text: 'Address' } as const] : []),
    ];
  });

  private readonly mayClose = joinWhileBusy(async () => {
    if (this.progressMessage()) return false;
    return (
      this.readonly() ||
      this.alerts.ask(
        'Unsaved Changes',
        html`Any unsaved changes will be discarded. <br /><br /><strong>Continue?</strong>`,
        'Discard',
        'danger',
      )
    );
  });

  constructor() {
    confirmBeforeModalCloses(this.mayClose);
  }

  ngOnInit(): void {
    if (this.isNew()) void this.getItemRef();
    else this.record.open(this.draft());
    void this.employees.load();
    this.loadLinks();
  }

  private loadLinks(): void {
    if (this.links.isOffered(this.task(), this.list()))
      void this.links.load(this.draft().vivovOvevavVariationNumber, this.list());
  }

  protected async cancel(): Promise<void> {
    if (await this.mayClose()) this.close();
  }

  protected textChanged(multilineText: string): void {
    this.draft.update(task => withChanges(task, { multilineText }));
  }

  /** If saving fails, the dialog stays open with the user's changes. */
  protected async done(): Promise<void> {
    if (!this.maySave()) return;
    await this.during('Syncing Changes...', () =>
      this.list().sendChangeToBrimley(setDayAvailability(this.draft()), this.record),
    );
  }

  protected async showActions(): Promise<void> {
    const actions = [{ text: 'Delete Task', icon: ['fas', 'trash'], iconColor: 'danger' } as const];
    if (!(await this.picker.choose([{ actions }], 'Actions'))) return;
    if (await this.deletion.isConfirmed(this.task(), this.list().tree()!))
      await this.during('Deleting Task...', () => this.list().deleteTask(this.draft(), this.record));
  }

  /** Fills in what the fields for dates and recurrence need. Items of a quotation always belong to variation 0. */
  private draftOf(task: Task): Task {
    const isLinked = this.list().documentType() === TaskDocumentType.quote && this.links.isOffered(task, this.list());
    const draft = isLinked ? withChanges(task, { vivovOvevavVariationNumber: 0 }) : task;
    return withDurationOfDates(withRule(draft, {}));
  }

  private async during(text: string, work: () => Promise<void>): Promise<void> {
    if (this.progressMessage()) return;
    this.progressMessage.set(text);
    try {
      await work();
      this.close(true);
    } catch (error) {
      this.toasts.reportError(error);
      const updated = this.record.update(this.draft());
      if (updated !== this.draft()) {
        this.draft.set(this.draftOf(updated));
        this.loadLinks();
      }
      this.progressMessage.set(null);
    }
  }

  private async getItemRef(): Promise<void> {
    this.gettingItemRef.set(true);
    const itemRef = await this.list().getNextItemRef(this.task());
    if (itemRef) this.draft.update(task => withChanges(task, { itemRef }));
    this.gettingItemRef.set(false);
  }
}
