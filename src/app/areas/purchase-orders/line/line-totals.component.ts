import { CurrencyPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import type { PurchaseOrderLine } from '../order/purchase-order';
import {
  calculateFullPrice,
  getLineDescription,
  getLineTaxPercent,
  type LineFacts,
} from '../order/purchase-order-line-rules';

/** Shows how the total of a line is calculated. */
@Component({
  selector: 'app-line-totals',
  imports: [CurrencyPipe],
  template: `
    @let line = this.line();
    <span class="wide">{{ description() }}</span>
    <span class="wide-text">
      <strong>{{ line.quantity }} {{ line.unitOfMeasure }}</strong> &#64;
      <strong>{{ line.price | currency: 'GBP' : 'symbol' : '1.2-5' }}</strong>
    </span>
    <span class="amount">{{ qtyTimesPrice() | currency: 'GBP' }}</span>
    @if (line.discount) {
      <span>Less discount at <strong>{{ line.shownDiscountPercent }}%:</strong></span>
      <span class="amount">{{ line.discount > 0 ? '-' : '+' }} {{ abs(line.discount) | currency: 'GBP' }}</span>
    }
    <span>Net Total:</span>
    <span class="amount">{{ line.netTotal | currency: 'GBP' }}</span>
    <span>Plus VAT at <strong>{{ lineTaxPercent() }}%:</strong></span>
    <span class="amount">{{ line.vatAmount | currency: 'GBP' }}</span>
    <strong class="total">Total:</strong>
    <strong class="amount total">{{ line.grossTotal | currency: 'GBP' }}</strong>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 2fr 1fr;
      align-items: center;
      max-width: 640px;
      margin: 0 auto;
      padding: 16px;
    }

    :host > * {
      padding: 8px 0;
    }

    :host > span:not(.wide, .wide-text),
    .total {
      text-align: end;
    }

    .wide {
      grid-column: 1 / -1;
    }

    .amount {
      padding-inline-start: 8px;
      font-family: ui-monospace, monospace;
      white-space: nowrap;
    }

    .total {
      align-self: stretch;
      border-top: 1px solid var(--ion-text-color);
    }
  `,
})
export class LineTotalsComponent {
  readonly line = input.required<PurchaseOrderLine>();
  readonly facts = input.required<LineFacts>();

  protected readonly abs = Math.abs;
  protected readonly description = computed(() => getLineDescription(this.line(), this.facts().itemReferences));
  protected readonly qtyTimesPrice = computed(() => calculateFullPrice(this.line()));
  protected readonly lineTaxPercent = computed(() => getLineTaxPercent(this.line(), this.facts().vatRates));
}
