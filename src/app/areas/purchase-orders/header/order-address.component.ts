import { Component, computed, inject } from '@angular/core';
import { IonInput } from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { field } from '../../../infrastructure/utils/field';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { OrderChoices } from './order-choices';

@Component({
  selector: 'app-order-address',
  imports: [BoundTextDirective, IonInput, MarloFormFieldComponent, MarloSelectComponent],
  template: `
    <mlo-select
      id="alternateSite"
      label="Deliver to Alternate Site"
      title="Alternate Site"
      [value]="choices.autoFillSiteId()"
      [options]="choices.sites"
      [disabled]="isSent() || !order().contractId"
      (mloChange)="choices.siteChanged($event!)"
    />
    <p>Choose a site to automatically populate the details below. You can still make changes if necessary.</p>
    <mlo-form-field label="Site Reference">
      <ion-input
        id="siteId"
        placeholder="Enter a Site Reference..."
        [disabled]="isSent()"
        [(mloText)]="siteReference"
      />
    </mlo-form-field>
    <span class="mlo-label">Delivery Address</span>
    @for (line of addressLines; track line.id) {
      <ion-input
        class="mlo-field"
        [id]="line.id"
        [aria-label]="line.name"
        [placeholder]="line.name"
        [disabled]="isSent()"
        [(mloText)]="line.text"
      />
    }
  `,
  styles: `
    p {
      margin: 8px 0 0;
      color: var(--ion-color-medium);
      font-size: var(--mlo-text-small);
    }

    ion-input + ion-input {
      margin-top: 8px;
    }
  `,
})
export class OrderAddressComponent {
  private readonly orders = inject(MarloPurchaseOrderService);
  protected readonly choices = inject(OrderChoices);

  protected readonly order = computed(() => this.orders.currentPurchaseOrder()!);
  protected readonly isSent = computed(() => this.order()._hasBeenSent);

  protected readonly siteReference = this.textOf('siteReference');
  protected readonly addressLines = [
    { id: 'addressLine1', name: 'Line 1', text: this.textOf('addressLine1') },
    { id: 'addressLine2', name: 'Line 2', text: this.textOf('addressLine2') },
    { id: 'addressTown', name: 'Town', text: this.textOf('addressTown') },
    { id: 'addressCounty', name: 'County', text: this.textOf('addressCounty') },
    { id: 'addressPostCode', name: 'Post Code', text: this.textOf('addressPostCode') },
  ];

  private textOf(name: 'siteReference' | `address${'Line1' | 'Line2' | 'Town' | 'County' | 'PostCode'}`) {
    return field(this.order, change => this.orders.edit(change), name);
  }
}
