import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  inject,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonMenuButton,
  IonRefresher,
  IonRefresherContent,
  IonSpinner,
  IonTitle,
  IonToolbar,
  type RefresherCustomEvent,
  type ViewDidEnter,
} from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { RefresherDirective } from '../../components/refresher.directive';
import { pullToRefresh } from '../../components/pull-to-refresh';
import { DiaryEntryAction } from '../../infrastructure/enums/diary';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { ScreenOrientation } from '../../platform/screen-orientation';
import { UserContexts } from '../../services/account/user-context';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloEventCalendarComponent, type MovedEntry } from './calendar/event-calendar.component';
import { type ShownDays, weekTitle } from './calendar/week';
import type { DiaryEntry } from './entry/diary-entry';
import { withStart } from './entry/entry-changes';
import { MarloDiaryService } from './entry/marlo-diary.service';
import { DiaryEditHelpPage } from './help/diary-edit-help.page';
import { MarloEventScheduleComponent } from './schedule/event-schedule.component';

/** The user's diary: a schedule by day in portrait, a calendar by week in landscape. */
@Component({
  selector: 'app-my-diary',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonMenuButton,
    IonRefresher,
    IonRefresherContent,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloEventCalendarComponent,
    MarloEventScheduleComponent,
    MarloIconComponent,
    RefresherDirective,
  ],
  templateUrl: './my-diary.page.html',
  styleUrl: './my-diary.page.css',
})
export class MyDiaryPage implements ViewDidEnter {
  private readonly app = inject(MarloAppService);
  private readonly contexts = inject(UserContexts);
  private readonly modals = inject(MarloModalService);
  private readonly orientation = inject(ScreenOrientation);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly toasts = inject(MarloToastsService);
  private readonly once = skipWhileBusy();
  protected readonly diary = inject(MarloDiaryService);

  protected readonly calendar = viewChild(MarloEventCalendarComponent);
  private readonly schedule = viewChild(MarloEventScheduleComponent);

  /** The first download has ended, whether it succeeded or not. */
  protected readonly hasLoaded = signal(false);
  protected readonly isSyncing = signal(false);
  /** The user has returned to the page, whose entries stay visible during the download. */
  private readonly isReturning = signal(false);
  protected readonly isMasked = computed(
    () => !this.hasLoaded() || this.isSyncing() || (this.diary.isRefreshing() && !this.isReturning()),
  );
  /** If the device is rotated while the page is busy, the view changes afterwards. */
  protected readonly useLandscapeMode = linkedSignal<{ isLandscape: boolean; waits: boolean }, boolean>({
    source: () => ({ isLandscape: this.orientation.isLandscape(), waits: this.hasLoaded() && this.isMasked() }),
    computation: ({ isLandscape, waits }, before) => (waits && before ? before.value : isLandscape),
  });

  protected readonly calendarEditable = signal(false);
  protected readonly week = signal<ShownDays | undefined>(undefined);
  protected readonly calendarTitle = computed(() => {
    const week = this.week();
    return this.calendar() && week ? weekTitle(week) : '';
  });
  protected readonly todayDisabled = computed(() => {
    const [week, now] = [this.week(), new Date()];
    return !this.calendar() || !week || (week.start <= now && now <= week.end);
  });

  constructor() {
    // Left over if the user didn't wait for the diary. The current company can have another entry with this id.
    this.app.diaryIdFromNotification.set(null);
    effect(() => this.activateNotifiedEntry());
    effect(() => {
      if (this.isMasked() || !this.useLandscapeMode()) this.calendarEditable.set(false);
    });
    afterRenderEffect(() => {
      const schedule = this.schedule();
      if (!this.isMasked()) untracked(() => schedule?.showRelevantDay());
    });
  }

  ionViewDidEnter(): void {
    void this.enter();
  }

  /** Home and tasks set their own orientation, so leaving the diary does not lock it again. */
  private async enter(): Promise<void> {
    const { isSamePage } = this.contexts.capture();
    this.isReturning.set(this.hasLoaded());
    await this.diary.refresh();
    this.isReturning.set(false);
    this.hasLoaded.set(true);
    if (isSamePage()) void this.orientation.unlock();
  }

  /**
   * Activates the entry of a tapped notification, which may arrive before or after the diary has loaded. If the stored
   * entries are shown during a slow download, a new entry is activated once it has arrived.
   */
  private activateNotifiedEntry(): void {
    const id = this.app.diaryIdFromNotification();
    if (id === null || !this.hasLoaded() || this.diary.isRefreshing()) return;
    const entry = this.diary.entries().find(entry => entry.id === id) ?? null;
    const mayArrive = !entry && this.diary.isDownloading();
    untracked(() => {
      this.diary.activeEntry.set(entry);
      if (!mayArrive) this.app.diaryIdFromNotification.set(null);
    });
  }

  protected pull(event: RefresherCustomEvent): void {
    void pullToRefresh(event, () => this.diary.refresh());
  }

  protected toggleCalendarMode(): void {
    this.calendarEditable.update(isEditable => !isEditable);
    void this.plainToasts.show(`Drag & Drop ${this.calendarEditable() ? 'enabled' : 'disabled'}`, {
      position: 'top',
      duration: 2000,
      color: undefined,
      buttons: [],
    });
  }

  /** Puts a dragged entry back unless the user and the back office confirm the move. */
  protected async calendarEventMove({ entry, start }: MovedEntry): Promise<void> {
    const hasMoved = await this.once(
      async () => (await this.diary.confirmMove(entry, start, 'No, Undo')) && this.sendChangeToBrimley(entry, start),
    );
    await (hasMoved ? this.diary.refreshAfterChange(entry) : this.diary.refreshIfUnconfirmed(entry));
    if (!hasMoved) this.calendar()?.redrawEntries();
  }

  private async sendChangeToBrimley(entry: DiaryEntry, start: Date): Promise<boolean> {
    this.isSyncing.set(true);
    try {
      await this.diary.perform(DiaryEntryAction.move, withStart(entry, start));
      return true;
    } catch (error) {
      this.toasts.reportError(error);
      return false;
    } finally {
      this.isSyncing.set(false);
    }
  }

  protected async showEditHelp(): Promise<void> {
    await this.once(() => this.modals.show(DiaryEditHelpPage));
  }
}
