import { Component, computed, inject } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItemDivider,
  IonLabel,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { MarloFilterComponent } from '../../components/mlo-filter.component';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MarloSegmentsComponent } from '../../components/mlo-segments/mlo-segments.component';
import { disableSwipeBackWhile } from '../../components/swipe-back';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';
import { PageLock } from '../../services/app/page-lock';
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
    IonItemDivider,
    IonLabel,
    IonTitle,
    IonToolbar,
    MarloFilterComponent,
    MarloListComponent,
    MarloSegmentsComponent,
    OutboxRowComponent,
  ],
  providers: [OutboxActions, OutboxLists],
  templateUrl: './outbox.page.html',
  styles: `
    .nothing-here {
      margin: 16px;
    }
  `,
})
export class OutboxPage implements ViewWillEnter {
  protected readonly actions = inject(OutboxActions);
  protected readonly lists = inject(OutboxLists);
  protected readonly isSending = inject(PageLock).isLocked;

  protected readonly places = [
    { value: OutboxMode.outbox, text: 'Outbox' },
    { value: OutboxMode.sentItems, text: 'Sent Items' },
  ];
  protected readonly place = computed(() => (this.lists.showsSent() ? 'Sent Items' : 'Outbox'));

  /** Documents grouped by kind, with headings if all kinds are shown. An empty kind gets a placeholder row. */
  protected readonly rows = computed(() =>
    this.actions.isClearing() || this.lists.areLoading()
      ? undefined
      : this.lists.shown().flatMap(({ kind, items }) =>
          (items.length ? items : [undefined]).map((item, i, all) => ({
            key: item?.document.uuid ?? kind.family.plural,
            title: !i && this.lists.filter() === TabsMode.all ? kind.family.plural : undefined,
            kind,
            item,
            isLast: i === all.length - 1,
          })),
        ),
  );

  constructor() {
    disableSwipeBackWhile(this.isSending);
  }

  ionViewWillEnter(): void {
    void this.lists.load();
  }
}
