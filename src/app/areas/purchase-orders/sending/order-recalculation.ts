import { inject, Service } from '@angular/core';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import type { Company } from '../../../services/account/company';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloVatRatePickListService } from '../../../services/reference/marlo-vat-rate-pick-list.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import type { VatRate } from '../../../services/reference/vat-rate';
import { LineFactsLoader } from '../order/line-facts';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { checkIfLineExceedsEstimate, withVat } from '../order/purchase-order-line-rules';
import { checkOrderWithinLimit } from '../order/purchase-order-rules';
import { PurchaseOrderStore } from '../order/purchase-order-store';
import { EstimateRefresh } from './estimate-refresh';

/**
 * Updates orders that are about to be sent. Since they were saved, VAT rates, estimates and the user's limit may have
 * changed.
 */
@Service()
export class OrderRecalculation {
  private readonly estimates = inject(EstimateRefresh);
  private readonly lineFacts = inject(LineFactsLoader);
  private readonly loader = inject(MarloLoaderService);
  private readonly store = inject(PurchaseOrderStore);
  private readonly toasts = inject(MarloToastsService);
  private readonly vatRates = inject(MarloVatRateService);
  private readonly vatRateList = inject(MarloVatRatePickListService);

  /** Stores and returns the updated orders. If VAT rates can't be downloaded, shows an error and returns undefined. */
  async bringUpToDate(orders: readonly PurchaseOrder[], company: Company): Promise<PurchaseOrder[] | undefined> {
    const vatRates = await this.getVatRates(orders).catch(this.toasts.reportError);
    if (!vatRates) return undefined;
    // Orders that stay in the outbox don't count, as the user may still change or delete them.
    const counted = [...(await this.estimates.findMissing()), ...orders].flatMap(({ allLines }) => allLines);
    const factsOf = await this.lineFacts.factsAmong(counted);
    const current: PurchaseOrder[] = [];
    for (const order of orders) {
      const allLines = order.allLines.map(line => {
        const withRates = withVat(line, vatRates);
        return withChanges(withRates, checkIfLineExceedsEstimate(line, factsOf(line)));
      });
      const changed = checkOrderWithinLimit(withChanges(order, { allLines }), company);
      current.push(hasOtherFigures(changed, order) ? await this.store.saveOne(changed) : order);
    }
    return current;
  }

  /** Downloads the rates if a line's VAT code is unknown. The download may still lack codes that stand for no VAT. */
  private async getVatRates(orders: readonly PurchaseOrder[]): Promise<readonly VatRate[]> {
    const stored = await this.vatRates.getAll();
    const codes = new Set(stored.map(({ vatCode }) => vatCode));
    const isMissing = ({ vatCode }: PurchaseOrderLine) => vatCode !== null && !codes.has(vatCode);
    if (!orders.some(({ lines }) => lines.some(isMissing))) return stored;
    return this.loader.during('Getting VAT Rates...', () =>
      this.vatRateList.getFromServer({ isQuiet: true }).catch(explain),
    );
  }
}

function explain(error: unknown): never {
  if (!(error instanceof UserFacingError)) throw error;
  const reason = html`The VAT Rates could not be downloaded, and without them the totals would be wrong.<br /><br />
    ${error.reason}`;
  throw new UserFacingError("Can't Send", reason);
}

function hasOtherFigures(one: PurchaseOrder, other: PurchaseOrder): boolean {
  return one._isOverLimit !== other._isOverLimit || one.allLines.some((line, i) => line !== other.allLines[i]);
}
