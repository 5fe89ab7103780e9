import { Component, computed, inject } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { type Fact, MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloUnconfirmedNoticeComponent } from '../../../components/mlo-unconfirmed-notice.component';
import { disableSwipeBackWhile } from '../../../components/swipe-back';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { ColourKeyHintComponent } from '../../deliveries/colour-key/colour-key-hint.component';
import type { DeliveryNote } from '../../deliveries/delivery/delivery';
import { MarloPlantOffHireService } from './marlo-plant-off-hire.service';
import { OffHireLineComponent } from './off-hire-line.component';
import { PlantOffHireNotePage } from './plant-off-hire-note.page';

/** Takes the plant of one delivery off hire, all of it or a part. */
@Component({
  selector: 'app-off-hire',
  imports: [
    ColourKeyHintComponent,
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonTitle,
    IonToolbar,
    MarloFactsComponent,
    MarloIconComponent,
    MarloListComponent,
    MarloUnconfirmedNoticeComponent,
    OffHireLineComponent,
  ],
  templateUrl: './off-hire.page.html',
  styles: `
    app-colour-key-hint,
    .form {
      max-width: 640px;
    }

    .form {
      margin: 0 auto;
      padding: 16px 0;
    }

    mlo-facts.header,
    .note {
      margin: 0 16px;
    }

    .note {
      display: flex;
      align-items: start;
      justify-content: space-between;
      gap: 16px;
      margin-top: 8px;
    }

    p {
      margin: 0;
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
  `,
})
export class PlantOffHirePage {
  private readonly modals = inject(MarloModalService);
  protected readonly offHires = inject(MarloPlantOffHireService);
  private readonly once = skipWhileBusy();

  protected readonly delivery = this.offHires.current;
  protected readonly isReadOnly = this.offHires.isReadOnly;
  protected readonly facts = computed<readonly Fact[]>(() => {
    const { poNumber, deliveryNumber, supplierRef, supplierName } = this.delivery()!;
    return [
      ['P/O Number', poNumber],
      ['Del Number', deliveryNumber, 'wide'],
      ['Company:', `${supplierRef} - ${supplierName}`, 'long'],
    ];
  });

  constructor() {
    disableSwipeBackWhile(() => !!this.delivery()?._isDirty);
  }

  protected openNotes(): Promise<void> {
    return this.once(async () => {
      const { deliveryNote } = this.delivery()!;
      const edited = await this.modals.show<DeliveryNote>(PlantOffHireNotePage, { deliveryNote });
      if (edited) this.offHires.edit(draft => void (draft.deliveryNote = edited));
    });
  }
}
