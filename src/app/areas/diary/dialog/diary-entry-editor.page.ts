import { Component, computed, inject, linkedSignal, model, type OnInit, signal, untracked } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonSpinner,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import type { ActionPickerAction } from '../../../components/mlo-action-picker/action-picker';
import { MarloActionPickerService } from '../../../components/mlo-action-picker/marlo-action-picker.service';
import {
  MarloDatePickerDialogComponent,
  type PickedDate,
} from '../../../components/mlo-date-picker/mlo-date-picker-dialog.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { type EditedValue, MarloInputDialogComponent } from '../../../components/mlo-input/mlo-input-dialog.component';
import { confirmBeforeModalCloses, injectCloseModal } from '../../../components/close-modal';
import { ignoreSecondTap } from '../../../components/second-taps';
import { injectSmallDialog } from '../../../components/small-dialog';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { comparableText } from '../../../infrastructure/utils/back-office-texts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { readDate } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { joinWhileBusy, skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { EditedRecord } from '../../../services/relay/edited-record';
import { LinkedRecords } from '../entry/linked-records';
import type { DiaryEntry } from '../entry/diary-entry';
import { missingFields, withStart } from '../entry/entry-changes';
import { entryTypeIsMovable } from '../entry/entry-type';
import { MarloDiaryService } from '../entry/marlo-diary.service';
import { EntryChoices } from './entry-choices';
import { EntryDetailsComponent } from './entry-details.component';
import { EntryFormComponent } from './entry-form.component';
import type { EntryOutcome } from './entry-outcome';

/** Shows a diary entry and its actions. Custom and new entries can be edited in a form. */
@Component({
  selector: 'mlo-diary-entry-editor',
  imports: [
    EntryDetailsComponent,
    EntryFormComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
  ],
  providers: [EntryChoices],
  templateUrl: './diary-entry-editor.page.html',
  styleUrl: './diary-entry-editor.page.css',
})
export class DiaryEntryEditorPage implements OnInit {
  private readonly actionPicker = inject(MarloActionPickerService);
  private readonly alerts = inject(MarloAlertService);
  private readonly linkedRecords = inject(LinkedRecords);
  private readonly choices = inject(EntryChoices);
  private readonly diary = inject(MarloDiaryService);
  private readonly showDialog = injectSmallDialog();
  private readonly toasts = inject(MarloToastsService);
  private readonly close: (outcome?: EntryOutcome) => void = injectCloseModal();
  private readonly once = skipWhileBusy();
  private readonly record = new EditedRecord<DiaryEntry>('updatedAt');

  /** The entry as stored in the back office. Somebody else may change it while it is open. */
  readonly entry = model.required<DiaryEntry>();
  /** Unlike saved entries, a new one has nothing to view: it is edited until the dialog closes. */
  private readonly isNew = computed(() => this.entry().id === null);

  protected readonly mode = signal<'view' | 'edit'>('view');
  /** Starts as the entry whenever the user begins to edit. A new version of the entry must not reset it. */
  protected readonly draft = linkedSignal({ source: this.mode, computation: () => untracked(this.entry) });
  protected readonly shown = computed(() => (this.mode() === 'edit' ? this.draft() : this.entry()));
  protected readonly isSending = signal(false);
  protected readonly showCustomerWarning = signal(false);

  /** Values that the back office refused, offered again when their dialog is reopened. */
  private refusedNote?: string | null;
  private refusedStart?: string;

  private readonly mayClose = joinWhileBusy(async () => {
    if (this.isSending()) return false;
    if (this.isNew()) {
      const message = html`This entry has not yet been saved.<br /><br />Discard it?`;
      return this.alerts.ask('Unsaved Changes', message, 'Discard', 'danger');
    }
    const hasChanges = this.mode() === 'edit' ? this.draft() !== this.entry() : this.refusedNote !== undefined;
    const message = html`You have unsaved changes.<br /><br />Discard them?`;
    return !hasChanges || this.alerts.ask('Unsaved Changes', message, 'Discard', 'danger');
  });

  constructor() {
    confirmBeforeModalCloses(this.mayClose);
  }

  ngOnInit(): void {
    if (this.isNew()) this.startEditing();
    if (this.entry().isOpportunity) void this.linkedRecords.refreshOpportunities();
  }

  protected async dismiss(): Promise<void> {
    if (await this.mayClose()) this.close();
  }

  protected async cancel(): Promise<void> {
    if (this.isNew()) return this.dismiss();
    this.showCustomerWarning.set(false);
    this.mode.set('view');
  }

  protected async edit(): Promise<void> {
    const { entryType, isCustom, isOpportunity, isTask } = this.entry();
    if (isOpportunity) this.close({ kind: 'opportunity' });
    else if (isTask) await this.chooseAction([editTask(() => this.close({ kind: 'tasks' }))]);
    else if (isCustom) {
      ignoreSecondTap(); // it would hit "Save"
      this.startEditing();
    } else await this.chooseAction(this.quickActions(entryTypeIsMovable(entryType)));
  }

  private startEditing(): void {
    this.mode.set('edit');
    if (!this.isNew()) this.record.open(this.entry());
    void this.choices.load(this.entry());
  }

  private quickActions(isMovable: boolean): ActionPickerAction[] {
    const move: ActionPickerAction = {
      text: 'Change Date / Time',
      icon: ['fas', 'calendar-day'],
      iconColor: 'warning',
      handler: () => void this.launchDateEditor(),
    };
    const note: ActionPickerAction = {
      text: 'Edit Notes',
      icon: ['fas', 'clipboard'],
      iconColor: 'primary',
      handler: () => void this.launchNoteEditor(),
    };
    return isMovable ? [move, note] : [note];
  }

  private async chooseAction(actions: ActionPickerAction[]): Promise<void> {
    const remove: ActionPickerAction = {
      text: 'Remove Entry',
      icon: ['fas', 'trash'],
      iconColor: 'danger',
      handler: () => void this.remove(),
    };
    await this.actionPicker.choose([{ actions }, { actions: [remove], addDivider: true }], 'Edit Entry');
  }

  private async launchNoteEditor(): Promise<void> {
    const value = this.refusedNote ?? this.entry().notes ?? '';
    const props = { type: 'text', title: 'Entry Notes', value, ignoreEnterKey: true };
    const edited = await this.showDialog<EditedValue>(MarloInputDialogComponent, props);
    if (edited?.newVal === undefined) return;
    this.refusedNote = edited.newVal === null ? null : String(edited.newVal);
    await this.sendChangeToBrimley(DiaryEntryAction.updateNote, withChanges(this.entry(), { notes: this.refusedNote }));
  }

  private async launchDateEditor(): Promise<void> {
    if (!(await this.mayClose())) return; // a successful move closes the dialog, and notes that were refused are lost
    const entry = this.entry();
    const props = { value: this.refusedStart ?? entry.startDate, showTime: !entry.allDay };
    const answer = await this.showDialog<PickedDate>(MarloDatePickerDialogComponent, props);
    const picked = readDate(answer?.id);
    if (!picked) return;
    const moved = withStart(entry, picked);
    if (!(await this.diary.confirmMove(entry, readDate(moved.startDate)!, 'No, Cancel'))) return;
    this.refusedStart = moved.startDate;
    await this.sendChangeToBrimley(DiaryEntryAction.move, moved);
  }

  protected readonly remove = joinWhileBusy(async () => {
    const sure = html`Are you sure you want to remove this entry?`;
    const message = this.entry().isTask
      ? html`${sure}<br /><br />Note that this will remove the <em>Diary Entry</em>, <strong>not</strong> the underlying
          Task it's associated with`
      : sure;
    if (await this.alerts.ask('Remove Entry', message, 'Remove', 'danger'))
      await this.sendChangeToBrimley(DiaryEntryAction.delete, this.entry());
  });

  protected async save(): Promise<void> {
    const draft = this.choices.withStoredReference(this.draft());
    const missing = missingFields(draft);
    if (!missing.length) return this.sendChangeToBrimley(DiaryEntryAction.edit, draft);
    const names = html`<strong>${missing.join(', ')}</strong>`;
    this.toasts.error("Something's Not Right", html`${names} ${missing.length === 1 ? 'is' : 'are'} required`);
  }

  /** After a success, the dialog stays busy until it has closed, so that nothing is sent twice. */
  private async sendChangeToBrimley(action: DiaryEntryAction, changed: DiaryEntry): Promise<void> {
    await this.once(async () => {
      this.isSending.set(true);
      try {
        const id = await this.diary.perform(action, changed, this.record);
        this.close(action === DiaryEntryAction.delete ? { kind: 'removed' } : { kind: 'saved', id });
      } catch (error) {
        this.toasts.reportError(error);
        this.showLatest();
        this.isSending.set(false);
      }
    });
  }

  /** Shows what somebody else has changed in the entry. */
  private showLatest(): void {
    const old = this.entry();
    const latest = this.diary.entries().find(({ uuid }) => uuid === old.uuid);
    if (!latest) return;
    this.entry.set(latest);
    if (this.refusedNote && latest.notes !== old.notes) this.refusedNote = joinNotes(latest.notes, this.refusedNote);
    this.draft.update(draft => this.record.update(draft));
    this.choices.selectContractType(this.draft());
  }
}

/** Puts a colleague's notes above the user's, who would otherwise overwrite them without having seen them. */
function joinNotes(theirs: string | null, mine: string): string {
  return !theirs || comparableText(theirs) === comparableText(mine) ? mine : `${theirs}\n\n${mine}`;
}

function editTask(handler: () => void): ActionPickerAction {
  return { text: 'Edit Task', icon: ['fas', 'tasks'], iconColor: 'primary', handler };
}
