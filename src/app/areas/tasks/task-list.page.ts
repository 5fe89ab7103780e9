import { Component, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItemDivider,
  IonLabel,
  IonSkeletonText,
  IonSpinner,
  IonTitle,
  IonToolbar,
  type ViewDidLeave,
  type ViewWillEnter,
} from '@ionic/angular';
import { MarloGanttControlsComponent } from '../../components/mlo-gantt/mlo-gantt-controls.component';
import type { GanttRange } from '../../components/mlo-gantt/time-axis';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MarloProblemBarComponent } from '../../components/mlo-problem-bar/mlo-problem-bar.component';
import { MarloSegmentsComponent } from '../../components/mlo-segments/mlo-segments.component';
import { timeSince } from '../../infrastructure/utils/dates';
import { ifSlow, skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { TaskDocumentType } from '../../infrastructure/enums/tasks';
import { ScreenOrientation } from '../../platform/screen-orientation';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloTasksService } from '../../services/task-lists/marlo-tasks.service';
import { OpenTaskList } from './list/open-task-list';
import { type ShownView, afterRotation } from './list/shown-view';
import { TaskActions } from './list/task-actions';
import { TaskRowComponent } from './list/task-row.component';
import { problemsOf } from './list/task-list-problems';
import type { Task } from './task/task';
import { TaskTimelineComponent } from './timeline/task-timeline.component';

const descriptions = {
  [TaskDocumentType.contract]: 'Contract',
  [TaskDocumentType.opportunity]: 'Opportunity',
  [TaskDocumentType.quote]: 'Quote',
};

/** The tasks of a contract, a quotation or an opportunity, as a tree or along a timeline. */
@Component({
  selector: 'app-task-list',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItemDivider,
    IonLabel,
    IonSkeletonText,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloGanttControlsComponent,
    MarloIconComponent,
    MarloListComponent,
    MarloProblemBarComponent,
    MarloSegmentsComponent,
    TaskRowComponent,
    TaskTimelineComponent,
  ],
  providers: [OpenTaskList, TaskActions],
  templateUrl: './task-list.page.html',
  styleUrl: './task-list.page.css',
})
export class TaskListPage implements ViewWillEnter, ViewDidLeave {
  private readonly actions = inject(TaskActions);
  private readonly orientation = inject(ScreenOrientation);
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly tasks = inject(MarloTasksService);
  private readonly identities = inject(MarloIdentityService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly list = inject(OpenTaskList);
  private readonly opened = this.tasks.taskList();

  protected readonly tasksAvailable = computed(() => this.identities.mayUse('tasks'));
  protected readonly docTypeDescription = computed(() => descriptions[this.list.documentType()]);

  /** Progress message shown in place of the content. */
  protected readonly progressMessage = signal<string | null>(null);
  protected readonly hasFailed = signal(false);
  protected readonly lastSync = computed(() =>
    this.tasksAvailable() ? timeSince(this.list.lastSync(), this.settings().dateDisplayFormat) : 'n/a',
  );

  /** The `uuid`s of the expanded items. */
  private readonly expanded = signal<ReadonlySet<string>>(new Set());
  protected readonly rows = computed(() => this.list.tree()?.rows(this.expanded()));
  protected readonly isEmpty = computed(() => !this.list.tree()?.tasks.length);
  protected readonly hasOnlyRoot = computed(() => (this.list.tree()?.tasks.length ?? 0) <= 1);
  protected readonly problems = computed(() => problemsOf(this.list.tree()));

  protected readonly views = [
    { value: 'list', text: 'List' },
    { value: 'gantt', text: 'Timeline' },
  ] as const;
  protected readonly shown = signal<ShownView>({ view: 'list', wasOnList: true, isLandscape: false });
  private readonly view = computed(() => this.shown().view);
  /** Goes back to the current month whenever the timeline is shown. */
  protected readonly range = linkedSignal({ source: this.view, computation: (): GanttRange => 'month' });
  private readonly once = skipWhileBusy();
  private isShown = false;
  /** The task that a notification is about, until the user opens a task. */
  private taskToOpenId = this.list.taskToOpenId;

  constructor() {
    let before = this.orientation.isLandscape();
    effect(() => {
      const isLandscape = this.orientation.isLandscape();
      if (isLandscape === before) return;
      before = isLandscape;
      untracked(() => this.handleOrientationChange(isLandscape));
    });
  }

  ionViewWillEnter(): void {
    this.isShown = true;
    void this.orientation.unlock();
    if (this.tasksAvailable()) void this.enter();
  }

  /**
   * Not `ionViewWillLeave`, which also runs when the user starts to swipe back and then lets go. Forgets the list, so
   * that the page can't open again with it after the company has changed.
   */
  ionViewDidLeave(): void {
    this.isShown = false;
    this.tasks.taskList.update(list => (list === this.opened ? null : list));
    void this.orientation.lockToPortrait();
  }

  private async enter(): Promise<void> {
    if (!this.list.taskListId()) await this.during('Looking for Task List...', () => this.list.findTaskList());
    if (!this.list.taskListId()) return;
    await ifSlow(
      this.during('Downloading Tasks...', () => this.list.refresh()),
      () => this.showStored(),
    );
    await this.openWanted();
  }

  /** Shows the stored list, if there is one, while the download continues. */
  private async showStored(): Promise<void> {
    await this.reading(() => this.list.read());
    if (this.isEmpty()) return;
    this.progressMessage.set(null);
    await this.openWanted();
  }

  private async openWanted(): Promise<void> {
    const wanted = this.list.tree()?.tasks.find(({ serverId }) => serverId === this.taskToOpenId);
    if (wanted && this.isShown) await this.taskTapped(wanted);
  }

  /** Collapses all items and reloads the list, which stays visible. Items expanded meanwhile stay expanded. */
  protected readonly refresh = (): Promise<void> => {
    this.expanded.set(new Set());
    return this.reading(() => this.list.refresh());
  };

  protected show(view: ShownView['view']): void {
    this.shown.update(shown => ({ ...shown, view }));
  }

  private handleOrientationChange(isLandscape: boolean): void {
    console.log(`Orientation changed. Orientation is now ${isLandscape ? 'landscape' : 'portrait'}`);
    this.shown.update(shown => afterRotation(shown, isLandscape));
  }

  /** Collapsing an item also collapses everything below it. */
  protected toggle(task: Task): void {
    this.expanded.update(expanded => {
      if (!expanded.has(task.uuid)) return new Set([...expanded, task.uuid]);
      const collapsed = new Set(
        this.list
          .tree()!
          .withDescendants(task)
          .map(({ uuid }) => uuid),
      );
      return new Set([...expanded].filter(uuid => !collapsed.has(uuid)));
    });
  }

  protected addTapped(parent: Task): Promise<void> {
    return this.edit(() => this.actions.add(parent));
  }

  protected taskTapped(task: Task): Promise<void> {
    return this.edit(() => this.actions.open(task));
  }

  protected async createListTapped(): Promise<void> {
    await this.once(() =>
      this.during('Creating Task List...', async () => {
        await this.list.createTaskList();
        await this.list.refresh();
      }),
    );
  }

  private async edit(work: () => Promise<boolean>): Promise<void> {
    this.taskToOpenId = undefined;
    if (await this.once(work)) this.expanded.set(new Set());
    if (this.list.needsRefresh) await this.reading(() => this.list.refresh());
  }

  private async during(text: string, work: () => Promise<void>): Promise<void> {
    this.progressMessage.set(text);
    await this.reading(work);
    this.progressMessage.set(null);
  }

  /** If `work` fails, the list already shown stays. */
  private async reading(work: () => Promise<void>): Promise<void> {
    try {
      await work();
      this.hasFailed.set(false);
    } catch (error) {
      this.toasts.reportError(error);
      this.hasFailed.set(!this.list.tree());
    }
  }
}
