import {
  afterNextRender,
  Component,
  computed,
  EnvironmentInjector,
  inject,
  input,
  linkedSignal,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton, IonContent, IonSpinner, IonToolbar } from '@ionic/angular';
import { dialogDraft } from '../../../components/dialog-draft';
import { MarloCountedTextComponent } from '../../../components/mlo-counted-text.component';
import { MarloLineHeaderComponent } from '../../../components/mlo-line-header.component';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { withChanges } from '../../../infrastructure/utils/changes';
import { formatDate } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { type Answer, MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { findExcess } from '../../../services/reference/estimates';
import type { NextLine } from '../sheet/next-line';
import type { TimeSheet, TimeSheetLine } from '../sheet/time-sheet';
import { opened } from '../sheet/time-sheet-line-changes';
import { type BudgetGuard, checksEstimates, findFieldProblems, findRefusal } from '../sheet/time-sheet-line-checks';
import { LineChoices } from './line-choices';
import { TimeSheetLineDetailsComponent } from './line-details.component';
import { hasRoomFor } from './work-period';

/** Result of the line editor. */
export type LineOutcome =
  | { readonly finished: TimeSheetLine; /** Where to add another line, if anywhere. */ readonly next?: NextLine }
  | { readonly isRemoved: true };

const nextLines: readonly Answer<NextLine>[] = [
  { value: 'before', text: 'Day Before This One' },
  { value: 'sameDay', text: 'Same Day' },
  { value: 'after', text: 'Day After This One' },
];

/** Dialog to edit a time sheet line. Returns a `LineOutcome`, or nothing if the user cancels. */
@Component({
  selector: 'app-time-sheet-line',
  imports: [
    IonButton,
    IonContent,
    IonSpinner,
    IonToolbar,
    MarloCountedTextComponent,
    MarloLineHeaderComponent,
    MarloProblemBarComponent,
    MarloSegmentsComponent,
    TimeSheetLineDetailsComponent,
  ],
  providers: [LineChoices],
  templateUrl: './time-sheet-line.page.html',
  styles: `
    .remove {
      max-width: 640px;
      margin: 0 auto;
      padding: 24px 16px;
    }
  `,
})
export class TimeSheetLinePage implements OnInit {
  private readonly alerts = inject(MarloAlertService);
  private readonly choices = inject(LineChoices);
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly toasts = inject(MarloToastsService);
  private readonly identities = inject(MarloIdentityService);
  private readonly showBudgetWarnings = inject(MarloCompanyService).showBudgetWarningsTimeSheets;
  private readonly injector = inject(EnvironmentInjector); // also works after the dialog has been closed

  private readonly details = viewChild(TimeSheetLineDetailsComponent);

  readonly timeSheet = input.required<TimeSheet>();
  readonly line = input.required<TimeSheetLine>();

  /** The line with the values that the app has filled in, which don't count as unsaved changes. */
  private readonly asOpened = linkedSignal(() => this.line());
  protected readonly draft = dialogDraft(this.asOpened, () =>
    this.line()._isNew
      ? { header: 'Undo Add Line', message: html`This line has not yet been completed. <br /><br />Discard it?` }
      : { header: 'Unsaved Changes', message: html`Any unsaved changes will be lost. <br /><br />Continue?` },
  );
  protected readonly facts = this.choices.facts;
  protected readonly guard = computed<BudgetGuard>(() => ({
    approvalsAvailable: this.identities.mayUse('approvals'),
    showBudgetWarnings: this.showBudgetWarnings(),
  }));

  protected readonly segments = [
    { value: 'details', text: 'Details' },
    { value: 'text', text: 'Text' },
  ] as const;
  protected readonly showSegment = signal<'details' | 'text'>('details');
  protected readonly title = computed(() => formatDate(this.draft().date, this.settings().dateDisplayFormat) || 'Line');
  protected readonly problems = computed(() => {
    const facts = this.facts();
    return facts && !this.timeSheet()._hasBeenSent ? findFieldProblems(this.draft(), facts) : [];
  });
  protected readonly isComplete = computed(
    () => !!this.facts() && !this.choices.isReading() && !this.problems().length,
  );

  private loading?: Promise<void>;

  ngOnInit(): void {
    this.loading = this.load();
  }

  /** Puts the cursor into the hours of a line that was copied from another one. Nothing else is missing there. */
  async ionViewDidEnter(): Promise<void> {
    await this.loading;
    if (!this.line()._isNew || !this.line().itemReference) return;
    afterNextRender(() => void this.details()?.focusHours(), { injector: this.injector });
  }

  private async load(): Promise<void> {
    try {
      const facts = await this.choices.load(this.timeSheet(), this.draft);
      if (!this.timeSheet()._hasBeenSent) this.asOpened.set(opened(this.line(), facts));
    } catch (error) {
      this.toasts.reportError(error);
      this.draft.done();
    }
  }

  protected textChanged(text: string): void {
    this.draft.update(line => withChanges(line, { text }));
  }

  protected done(): Promise<void> {
    return this.draft.once(async () => {
      if (this.timeSheet()._hasBeenSent) {
        this.draft.done();
        return;
      }
      const refusal = findRefusal(this.draft(), this.facts()!, this.guard());
      if (refusal) {
        this.toasts.error(refusal.title, refusal.text);
        return;
      }
      const next = await this.askForNext();
      if (next === undefined) return;
      const finished = withChanges(this.draft(), { _isNew: false, ...this.impossibleTimes() });
      this.draft.done({ finished, ...(next && { next }) } satisfies LineOutcome);
    });
  }

  /** Clears start and end time if the hours don't fit between them: copied lines start with a period of one hour. */
  private impossibleTimes(): Partial<TimeSheetLine> {
    const { hours, startTime: start, endTime: end, date } = this.draft();
    return start && end && !hasRoomFor(hours!, { start, end }, date) ? { startTime: '', endTime: '' } : {};
  }

  /** Where to add another line; null if none is wanted, undefined if the user goes on editing this one. */
  private async askForNext(): Promise<NextLine | null | undefined> {
    const warning = this.budgetWarning();
    const wantsMore = await this.alerts.ask(
      warning ? 'Line Added, But...' : 'Line Added',
      warning ? html`${warning}<br /><br />Add another Line?` : 'Would you like to add another?',
      'Add Another',
      undefined,
      'No, Finish',
    );
    if (!wantsMore) return null;
    return this.alerts.offer('Add Another Line', 'Where would you like the next line?', nextLines, true);
  }

  private budgetWarning(): Html | undefined {
    const { isTooDear, isTooMuch } = findExcess(this.draft(), this.facts()!.company);
    if (!checksEstimates(this.guard()) || !(isTooDear || isTooMuch)) return undefined;
    if (isTooDear && isTooMuch)
      return html`Line added, but <strong>Cost</strong> and <strong>Quantity</strong> both exceed estimate.`;
    return html`Line added, but <strong>${isTooDear ? 'Cost' : 'Quantity'}</strong> exceeds estimate.`;
  }

  protected deletePrompt(): Promise<void> {
    return this.draft.once(async () => {
      const mayRemove = await this.alerts.ask(
        'Remove Line',
        html`Are you sure you want to mark this line for deletion? <br /><br />(It won't actually be deleted until you
          <strong>Save</strong> your changes)`,
        'Remove',
        'danger',
      );
      if (mayRemove) this.draft.done({ isRemoved: true } satisfies LineOutcome);
    });
  }
}
