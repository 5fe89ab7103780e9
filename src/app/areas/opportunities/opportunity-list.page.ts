import {
  Component,
  computed,
  effect,
  inject,
  linkedSignal,
  type OnDestroy,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonMenuButton,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MarloSearchComponent } from '../../components/mlo-search.component';
import { MarloSegmentsComponent } from '../../components/mlo-segments/mlo-segments.component';
import { MarloSelectComponent } from '../../components/mlo-select/mlo-select.component';
import { OpportunityFilterOption } from '../../infrastructure/enums/list-filters';
import { ifSlow } from '../../infrastructure/utils/concurrency';
import { UserContexts } from '../../services/account/user-context';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import type { Opportunity } from '../../services/reference/opportunity';
import { MarloOpportunityDetailsComponent } from './list/mlo-op-details.component';
import { filterOptionsFor, matches, passes } from './list/opportunity-filter';
import { groupByStage, isGroup, type OpportunityGroup, rowsOfPipeline } from './list/pipeline';
import { StageHeaderComponent } from './list/stage-header.component';
import { MarloOpportunitiesDataService } from './opportunity/marlo-opportunities-data.service';
import { MarloOpportunitiesService } from './opportunity/marlo-opportunities.service';
import type { OpportunityStage } from './opportunity/opportunity-lookups';

/** The company's opportunities, one after the other or by their stage in the pipeline. */
@Component({
  selector: 'app-op-list',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonMenuButton,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
    MarloListComponent,
    MarloSearchComponent,
    MarloOpportunityDetailsComponent,
    MarloSegmentsComponent,
    MarloSelectComponent,
    StageHeaderComponent,
  ],
  templateUrl: './opportunity-list.page.html',
})
export class OpportunityListPage implements ViewWillEnter, OnDestroy {
  private readonly opened = inject(UserContexts).capture();
  private readonly notified = inject(MarloAppService).opportunityIdFromNotification;
  private readonly store = inject(MarloOpportunitiesDataService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly opportunities = inject(MarloOpportunitiesService);

  private readonly list = viewChild.required(MarloListComponent);

  protected readonly displayModes = [
    { value: 'list', text: 'List' },
    { value: 'pipeline', text: 'Pipeline' },
  ] as const;
  protected readonly displayMode = signal<'list' | 'pipeline'>('list');
  protected readonly filterOptions = filterOptionsFor('Opportunities');
  protected readonly filter = signal<OpportunityFilterOption>(OpportunityFilterOption.open);
  protected readonly searchString = signal('');
  protected readonly criteria = computed(() => [this.displayMode(), this.filter(), this.searchString()]);

  protected readonly allOps = new ListRows<Opportunity>();
  protected readonly stages = signal<readonly OpportunityStage[]>([]);
  private readonly isRefreshing = signal(true);
  protected readonly isMasked = computed(() => !this.allOps.all() && !this.allOps.haveFailed());

  private readonly displayedOps = computed(() =>
    this.allOps
      .all()
      ?.filter(opportunity => passes(opportunity, this.filter()) && matches(opportunity, this.searchString())),
  );
  private readonly groups = computed(() => groupByStage(this.displayedOps() ?? [], this.stages()));
  /** The expanded stages. Changing the view, filter or search collapses them all; refreshing the list doesn't. */
  protected readonly openGroups = linkedSignal<unknown, ReadonlySet<string>>({
    source: this.criteria,
    computation: () => new Set(),
  });
  protected readonly rows = computed(() => {
    const displayed = this.displayedOps();
    return displayed && this.displayMode() === 'pipeline'
      ? rowsOfPipeline(this.groups(), this.openGroups())
      : displayed;
  });
  protected readonly isGroup = isGroup;

  constructor() {
    this.opportunities.refreshNeeded.pipe(takeUntilDestroyed()).subscribe(() => void this.load());
    // The id of an earlier notification remains if the user left the page before the list had loaded. In the current
    // company, it can belong to another opportunity.
    this.notified.set(null);
    // The id can come before the list or after it.
    effect(() => {
      const id = this.notified();
      if (id && !this.isRefreshing()) untracked(() => this.openNotified(id));
    });
  }

  ionViewWillEnter(): void {
    void this.load().then(() => this.list().nudgeFirstRow());
  }

  ngOnDestroy(): void {
    this.opportunities.activeOpportunityId.set(0);
  }

  protected readonly refresh = (): Promise<void> => this.load();

  /**
   * Downloads the list. A page that already shows it displays the changes stored on this device at once. A new page
   * shows the stored list only if the download takes long, because the back office refuses changes to outdated records.
   */
  private async load(): Promise<void> {
    this.isRefreshing.set(true);
    const delay = this.allOps.all() ? 0 : undefined;
    await this.allOps.load(async () => {
      const opportunities = await ifSlow(this.store.getListFromServer(), () => this.displayStored(), delay);
      this.stages.set(await this.store.getStages());
      return opportunities;
    });
    this.isRefreshing.set(false);
  }

  private async displayStored(): Promise<void> {
    const stored = await this.store.getAll();
    if (!stored.length) return;
    this.stages.set(await this.store.getStages());
    this.allOps.all.set(stored);
  }

  private openNotified(id: number): void {
    this.notified.set(null);
    if (!this.opened.isSamePage()) return;
    const opportunity = this.allOps.all()?.find(opportunity => opportunity.id === id);
    if (opportunity) void this.opportunities.opportunityTapped(opportunity);
    else this.toasts.info('Opportunity Not Found', 'It may have been deleted, or could not be downloaded.');
  }

  protected toggle({ id }: OpportunityGroup): void {
    this.openGroups.update(open => {
      const next = new Set(open);
      if (!next.delete(id)) next.add(id);
      return next;
    });
  }
}
