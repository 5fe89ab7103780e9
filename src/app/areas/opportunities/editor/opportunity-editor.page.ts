import { Component, computed, inject, input, linkedSignal, type OnInit, signal } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonSkeletonText,
  IonSpinner,
  IonTitle,
  IonToolbar,
  type ViewDidEnter,
} from '@ionic/angular';
import { MarloAnimationService } from '../../../components/marlo-animation.service';
import { MarloActionPickerService } from '../../../components/mlo-action-picker/marlo-action-picker.service';
import { MarloCountedTextComponent } from '../../../components/mlo-counted-text.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { confirmBeforeModalCloses, injectCloseModal } from '../../../components/close-modal';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { html } from '../../../infrastructure/utils/html';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import type { Company } from '../../../services/account/company';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Opportunity } from '../../../services/reference/opportunity';
import { EditedRecord } from '../../../services/relay/edited-record';
import { OpportunityNumbers } from '../opportunity/opportunity-numbers';
import { comparable } from '../opportunity/opportunity-request';
import { copyOf, missingFields } from '../opportunity/opportunity-rules';
import { OpportunityUpdates } from '../opportunity/opportunity-updates';
import type { EditorOutcome, EditorTab } from './editor-outcome';
import { OpportunityChoices } from './opportunity-choices';
import { OpportunityClientComponent } from './opportunity-client.component';
import { OpportunityDatesComponent } from './opportunity-dates.component';
import { OpportunityDetailsComponent } from './opportunity-details.component';
import { OpportunityDraft } from './opportunity-draft';

/**
 * Edits an opportunity and saves it in the back office. Closing the editor without saving releases the numbers reserved
 * for it, unless the user duplicates or deletes the opportunity.
 */
@Component({
  selector: 'mlo-opportunity-editor',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonSkeletonText,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloCountedTextComponent,
    MarloIconComponent,
    MarloSegmentsComponent,
    OpportunityClientComponent,
    OpportunityDatesComponent,
    OpportunityDetailsComponent,
  ],
  providers: [OpportunityChoices, OpportunityDraft],
  templateUrl: './opportunity-editor.page.html',
  styles: `
    .sending {
      flex-direction: column;
      gap: 16px;
      text-transform: uppercase;
    }
  `,
})
export class OpportunityEditorPage implements OnInit, ViewDidEnter {
  private readonly actions = inject(MarloActionPickerService);
  private readonly alerts = inject(MarloAlertService);
  private readonly animations = inject(MarloAnimationService);
  private readonly numbers = inject(OpportunityNumbers);
  private readonly identities = inject(MarloIdentityService);
  private readonly toasts = inject(MarloToastsService);
  private readonly updates = inject(OpportunityUpdates);
  protected readonly draft = inject(OpportunityDraft);

  readonly opportunity = input.required<Opportunity>();
  readonly company = input.required<Company>();
  readonly presentTab = input<EditorTab>('details');
  readonly flashFields = input<readonly string[]>([]);

  protected readonly displayMode = linkedSignal(() => this.presentTab());
  protected readonly segments = [
    { value: 'details', text: 'Details' },
    { value: 'dates', text: 'Dates' },
    { value: 'client', text: 'Client' },
    { value: 'notes', text: 'Notes' },
  ] as const;
  protected readonly notes = this.draft.field('notes');
  protected readonly isSending = signal(false);
  protected readonly oppNumberAmendable = computed(() => {
    const { generateOpportunityNumbers, amendOpportunityNumbers } = this.company();
    return !this.opportunity().id && (amendOpportunityNumbers || !generateOpportunityNumbers);
  });

  private readonly record = new EditedRecord<Opportunity>('rowVersion', comparable);
  private readonly reservedNumbers = new Set<string>();
  private readonly close: (outcome?: EditorOutcome) => void = injectCloseModal();
  /** Saving, leaving and choosing an action never overlap. */
  private readonly once = skipWhileBusy();

  constructor() {
    confirmBeforeModalCloses(async () => (await this.once(() => this.mayLeave())) ?? false);
  }

  ngOnInit(): void {
    const { id, oppNumber } = this.opportunity();
    if (id) this.record.open(this.opportunity());
    else if (oppNumber) this.reservedNumbers.add(oppNumber);
    void this.draft.begin(this.opportunity());
  }

  ionViewDidEnter(): void {
    this.animations.flashFields(this.flashFields(), 'secondary');
  }

  protected async cancel(): Promise<void> {
    await this.once(async () => {
      await this.releaseNumbers();
      this.close();
    });
  }

  protected async showActions(): Promise<void> {
    const tasks = { text: 'Show Tasks', icon: ['fas', 'tasks'], iconColor: 'primary' } as const;
    const duplicate = { text: 'Duplicate Opportunity', icon: ['fas', 'copy'], iconColor: 'secondary' } as const;
    const remove = { text: 'Delete Opportunity', icon: ['fas', 'trash'], iconColor: 'danger' } as const;
    const groups = [
      { actions: this.identities.mayUse('tasks') ? [tasks, duplicate] : [duplicate] },
      { actions: [remove], addDivider: true },
    ];
    await this.once(async () => {
      const chosen = await this.actions.choose(groups, 'Actions');
      const opportunity = this.draft.opportunity();
      // A copy includes unsaved changes, and deleting makes them irrelevant.
      if (chosen === tasks.text && (await this.mayLeave())) this.close({ kind: 'tasks', opportunity });
      if (chosen === duplicate.text) await this.duplicate();
      if (chosen === remove.text) this.close({ kind: 'delete', opportunity, record: this.record });
    });
  }

  /** Stays open until the copy has its number: without one, the user's changes would be lost. */
  private async duplicate(): Promise<void> {
    const copy = await this.numbers.begin(copyOf(this.draft.opportunity()), this.company());
    if (copy) this.close({ kind: 'copied', opportunity: copy });
  }

  protected async save(): Promise<void> {
    await this.once(async () => {
      const missing = missingFields(this.draft.opportunity(), this.company());
      if (missing.length) {
        const verb = missing.length === 1 ? 'is' : 'are';
        this.toasts.error("Something's Not Right", html`<strong>${missing.join(', ')}</strong> ${verb} required`);
        return;
      }
      this.isSending.set(true);
      const opportunity = await this.send().catch(this.toasts.reportError);
      if (opportunity) {
        this.toasts.success('Changes Saved', 'Changes saved successfully!');
        this.close({ kind: 'saved', opportunity });
      } else {
        const updated = this.record.update(this.draft.opportunity());
        if (updated !== this.draft.opportunity()) void this.draft.begin(updated);
        this.isSending.set(false);
      }
    });
  }

  /** Returns the opportunity as saved, or undefined if no number could be reserved for it. */
  private async send(): Promise<Opportunity | undefined> {
    if (!this.draft.opportunity().oppNumber) {
      const oppNumber = await this.numbers.reserve(this.company());
      if (!oppNumber) return undefined;
      this.reservedNumbers.add(oppNumber);
      this.draft.edit(draft => void (draft.oppNumber = oppNumber));
    }
    return this.updates.perform(DiaryEntryAction.edit, this.draft.opportunity(), this.company(), this.record);
  }

  /** Asks about unsaved changes when a gesture, the back key, a notification or "Show Tasks" closes the editor. */
  private async mayLeave(): Promise<boolean> {
    const hasChanges = JSON.stringify(this.draft.opportunity()) !== JSON.stringify(this.opportunity());
    const message = html`You have unsaved changes. <br /><br /> Discard them?`;
    if (hasChanges && !(await this.alerts.ask('Unsaved Changes', message, 'Discard', 'danger'))) return false;
    await this.releaseNumbers();
    return true;
  }

  /** Keeps numbers that an opportunity in the back office has or, after an unconfirmed change, may have. */
  private async releaseNumbers(): Promise<void> {
    if (this.record.isUnconfirmed) {
      this.updates.refreshNeeded.next();
      return;
    }
    this.reservedNumbers.delete(this.record.stored?.oppNumber ?? '');
    for (const number of this.reservedNumbers) {
      this.reservedNumbers.delete(number);
      await this.numbers.release(this.company(), number).catch(this.toasts.reportError);
    }
  }
}
