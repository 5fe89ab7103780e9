import { CurrencyPipe, DecimalPipe } from '@angular/common';
import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import type { Supplier } from '../../../services/reference/supplier';
import type { VatRate } from '../../../services/reference/vat-rate';
import type { PurchaseOrder } from '../order/purchase-order';
import { calculateOrderNetTotal, calculateOrderTotal } from '../order/purchase-order-rules';

/** An order as on paper: its lines, discounts, VAT and totals. */
@Component({
  selector: 'mlo-purchase-order-summary',
  imports: [CurrencyPipe, DecimalPipe, IonSpinner, MloDatePipe],
  templateUrl: './mlo-purchase-order-summary.component.html',
  styleUrl: './mlo-purchase-order-summary.component.css',
})
export class MarloPurchaseOrderSummaryComponent implements OnInit {
  private readonly suppliers = inject(MarloSupplierService);
  private readonly vatRates = inject(MarloVatRateService);
  protected readonly settings = inject(MarloAppService).appSettings;

  protected readonly abs = Math.abs;
  readonly purchaseOrder = input.required<PurchaseOrder>();

  protected readonly isMasked = signal(true);
  protected readonly supplier = signal<Supplier | null>(null);
  private readonly storedRates = signal<readonly VatRate[]>([]);

  protected readonly lines = computed(() =>
    this.purchaseOrder().lines.map(line => ({ ...line, preDiscountTotal: line.netTotal + line.discount })),
  );
  protected readonly linesWithSavings = computed(() => this.lines().filter(line => line.discount).length);
  protected readonly totalSavings = computed(() => sum(this.lines().map(line => line.discount)));
  protected readonly netTotal = computed(() => calculateOrderNetTotal(this.purchaseOrder()));
  protected readonly grossTotal = computed(() => calculateOrderTotal(this.purchaseOrder()));
  protected readonly vatRows = computed(() =>
    this.storedRates()
      .filter(rate => rate.vatRatePercentage > 0)
      .map(rate => ({ ...rate, lines: this.lines().filter(line => line.vatCode === rate.vatCode) }))
      .filter(({ lines }) => lines.length)
      .map(({ vatCode: code, vatRatePercentage: percentage, lines }) => ({
        code,
        percentage,
        total: sum(lines.map(line => line.vatAmount)),
      })),
  );

  ngOnInit(): void {
    void this.load();
  }

  /** Supplier and VAT rates are left out if they can't be read: the order has its own totals. */
  private async load(): Promise<void> {
    try {
      this.storedRates.set(await this.vatRates.getAll());
      const { supplierId } = this.purchaseOrder();
      if (supplierId) this.supplier.set(await this.suppliers.getOneByBrimleyId(supplierId));
    } finally {
      this.isMasked.set(false);
    }
  }
}

function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0);
}
