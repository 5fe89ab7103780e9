import { Component, computed, inject, viewChild } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonItemDivider,
  IonLabel,
  IonList,
  IonSegment,
  IonSegmentButton,
  IonSpinner,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { GrowingList } from '../../components/growing-list';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { MarloSelectComponent } from '../../components/mlo-select/mlo-select.component';
import { holdSwipeBack } from '../../components/swipe-back';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';
import { SendEngine } from '../../services/outbox/send-engine';
import { OutboxActions } from './outbox-actions';
import { OutboxLists } from './outbox-lists';
import { OutboxRowComponent } from './outbox-row.component';

/** The documents made on this device: those that wait to be sent, and those that have been. */
@Component({
  selector: 'app-outbox',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonItemDivider,
    IonLabel,
    IonList,
    IonSegment,
    IonSegmentButton,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloIconComponent,
    MarloSelectComponent,
    OutboxRowComponent,
  ],
  providers: [OutboxActions, OutboxLists],
  templateUrl: './outbox.page.html',
  styleUrl: './outbox.page.css',
})
export class OutboxPage implements ViewWillEnter {
  protected readonly actions = inject(OutboxActions);
  protected readonly lists = inject(OutboxLists);
  protected readonly isSending = inject(SendEngine).isSending;

  protected readonly OutboxMode = OutboxMode;
  protected readonly place = computed(() => (this.lists.showsSent() ? 'Sent Items' : 'Outbox'));
  protected readonly isMasked = computed(() => this.actions.isClearing() || this.lists.areAwaited());

  /** Kind after kind, each under its name when all are shown; one without documents has a row that says so. */
  protected readonly rows = new GrowingList(
    computed(() =>
      this.lists.shown().flatMap(({ kind, items }) =>
        (items.length ? items : [undefined]).map((item, i, all) => ({
          key: item?.document.uuid ?? kind.family.plural,
          title: !i && this.lists.filter() === TabsMode.all ? kind.family.plural : undefined,
          kind,
          item,
          isLast: i === all.length - 1,
        })),
      ),
    ),
    20,
    10,
  );

  private readonly content = viewChild.required(IonContent);

  constructor() {
    holdSwipeBack(this.isSending);
  }

  ionViewWillEnter(): void {
    void this.lists.load();
  }

  protected show(place: OutboxMode): void {
    this.startOver();
    void this.lists.show(place);
  }

  protected choose(filter: TabsMode): void {
    this.startOver();
    this.lists.filter.set(filter);
  }

  private startOver(): void {
    void this.content().scrollToTop();
    this.rows.startOver();
  }
}
