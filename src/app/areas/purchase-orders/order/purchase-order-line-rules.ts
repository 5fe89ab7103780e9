import { withChanges } from '../../../infrastructure/utils/changes';
import { toPennies } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import {
  addUsage,
  compareWithEstimate,
  type UsageByItem,
  withinEstimates,
} from '../../../services/reference/estimates';
import type { VatRate } from '../../../services/reference/vat-rate';
import type { PurchaseOrderLine } from './purchase-order';

/** The data from which a line is calculated. Loaded before editing, so that all calculations are synchronous. */
export interface LineFacts {
  company: Company;
  vatRates: readonly VatRate[];
  /** The cost items of the line's variation. */
  itemReferences: readonly ContractVariationItemReference[];
  /**
   * What the company's other unsent lines order of each cost item, minus what the back office has already booked for
   * unsent lines, this one included.
   */
  elsewhere: UsageByItem;
}

/** A line that cancels what the back office has booked for the given one, as sending the order will do. */
export function cancellationOf(line: PurchaseOrderLine): PurchaseOrderLine {
  return withChanges(line, {
    uuid: '',
    contractId: line.bookedContractId,
    variationNumber: line.bookedVariationNumber,
    itemReference: line.bookedItemReference,
    quantity: -line.serverQty,
    netTotal: -line.serverNetTotal,
  });
}

/** Adds what the lines order of each cost item. */
export function addOrdered(usage: UsageByItem, lines: readonly PurchaseOrderLine[]): UsageByItem {
  return addUsage(usage, lines, ({ quantity, netTotal }) => ({ quantity, cost: netTotal }));
}

/** Recalculates the totals and VAT of a line, and whether it exceeds its estimate. */
export function withTotals(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  const netTotal = calculateLineNetTotal(line);
  const totalled = withVat(withChanges(line, { netTotal, vatAmount: 0 }), facts.vatRates);
  return withChanges(totalled, { ...checkIfLineExceedsEstimate(totalled, facts), _needsAttention: false });
}

/** Recalculates VAT and gross total. Keeps the VAT amount if the rate of the line's code is unknown. */
export function withVat(line: PurchaseOrderLine, vatRates: readonly VatRate[]): PurchaseOrderLine {
  const rate = rateOf(line, vatRates);
  const vatAmount = rate ? toPennies(line.netTotal * (rate.vatRatePercentage / 100)) : line.vatAmount;
  return withChanges(line, { vatAmount, grossTotal: toPennies(line.netTotal + vatAmount) });
}

/** Quantity times price, before discount. */
export function calculateFullPrice({ quantity, price }: PurchaseOrderLine): number {
  return toPennies(quantity * price);
}

export function calculateLineNetTotal(line: PurchaseOrderLine): number {
  return toPennies(calculateFullPrice(line) - line.discount);
}

/** 0 for a code that is not stored. */
export function getLineTaxPercent(line: PurchaseOrderLine, vatRates: readonly VatRate[]): number {
  return rateOf(line, vatRates)?.vatRatePercentage ?? 0;
}

function rateOf({ vatCode }: PurchaseOrderLine, vatRates: readonly VatRate[]): VatRate | undefined {
  return vatRates.find(rate => rate.vatCode === vatCode);
}

/** The line's cost item, if it has one and `itemReferences` contains it. */
export function itemOf(
  { itemReference }: Pick<PurchaseOrderLine, 'itemReference'>,
  itemReferences: readonly ContractVariationItemReference[],
): ContractVariationItemReference | undefined {
  return itemReference ? itemReferences.find(item => item.itemReference === itemReference) : undefined;
}

/** The line's own description, else that of its cost item. */
export function getLineDescription(
  line: Pick<PurchaseOrderLine, 'description' | 'itemReference'>,
  itemReferences: readonly ContractVariationItemReference[],
): string {
  return line.description || (itemOf(line, itemReferences)?.description ?? '(none)');
}

/** Compares a line with the estimate of its cost item. If the item is unknown, the line keeps its marks. */
export function checkIfLineExceedsEstimate(line: PurchaseOrderLine, facts: LineFacts): Partial<PurchaseOrderLine> {
  if (!line.itemReference) return withinEstimates;
  const item = itemOf(line, facts.itemReferences);
  if (!item) return {};
  return compareWithEstimate(item, addOrdered(facts.elsewhere, [line]).get(line.itemReference)!, facts.company);
}
