import { CurrencyPipe, DecimalPipe } from '@angular/common';
import { Component, computed, inject, input, resource } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { sum } from '../../../infrastructure/utils/money';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import type { PurchaseOrder } from '../order/purchase-order';
import { calculateOrderNetTotal, calculateOrderTotal } from '../order/purchase-order-rules';

/** An order as on paper: its lines, discounts, VAT and totals. */
@Component({
  selector: 'mlo-purchase-order-summary',
  imports: [CurrencyPipe, DecimalPipe, IonSpinner, MloDatePipe],
  templateUrl: './mlo-purchase-order-summary.component.html',
  styleUrl: './mlo-purchase-order-summary.component.css',
})
export class MarloPurchaseOrderSummaryComponent {
  private readonly suppliers = inject(MarloSupplierService);
  private readonly vatRates = inject(MarloVatRateService);
  protected readonly settings = inject(MarloAppService).appSettings;

  protected readonly abs = Math.abs;
  readonly purchaseOrder = input.required<PurchaseOrder>();

  /** If reading this fails, the summary is shown without it: the order has its own totals. */
  protected readonly stored = resource({
    params: () => this.purchaseOrder().supplierId,
    loader: async ({ params }) => ({
      vatRates: await this.vatRates.getAll(),
      supplier: await this.suppliers.getOneByBrimleyId(params),
    }),
  });
  private readonly known = computed(() => (this.stored.hasValue() ? this.stored.value() : undefined));
  protected readonly supplierName = computed(() => this.known()?.supplier?.name ?? '(no supplier)');

  protected readonly lines = computed(() =>
    this.purchaseOrder().lines.map(line => ({ ...line, preDiscountTotal: line.netTotal + line.discount })),
  );
  protected readonly linesWithSavings = computed(() => this.lines().filter(line => line.discount).length);
  protected readonly totalSavings = computed(() => sum(this.lines().map(line => line.discount)));
  protected readonly netTotal = computed(() => calculateOrderNetTotal(this.purchaseOrder()));
  protected readonly grossTotal = computed(() => calculateOrderTotal(this.purchaseOrder()));
  protected readonly vatRows = computed(() =>
    (this.known()?.vatRates ?? [])
      .filter(rate => rate.vatRatePercentage > 0)
      .map(rate => ({ ...rate, lines: this.lines().filter(line => line.vatCode === rate.vatCode) }))
      .filter(({ lines }) => lines.length)
      .map(({ vatCode: code, vatRatePercentage: percentage, lines }) => ({
        code,
        percentage,
        total: sum(lines.map(line => line.vatAmount)),
      })),
  );
}
