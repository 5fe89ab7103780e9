import { withChanges } from '../../../infrastructure/utils/changes';
import { toFiveDecimals, toPennies } from '../../../infrastructure/utils/money';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { PurchaseOrderLine } from './purchase-order';
import { calculateLineDiscountPercent, type LineFacts, recalculate, withTotals } from './purchase-order-line-rules';

/*
 * What a line becomes when the user types one of its figures or chooses one of its codes. What was typed last counts: a
 * discount gives its percentage, and the percentage every later discount.
 */

export function withQuantity(line: PurchaseOrderLine, quantity: number, facts: LineFacts): PurchaseOrderLine {
  return atSamePercentage(withChanges(line, { quantity }), facts);
}

export function withPrice(line: PurchaseOrderLine, price: number, facts: LineFacts): PurchaseOrderLine {
  return atSamePercentage(withChanges(line, { price: toPennies(price) }), facts);
}

export function withDiscountPercent(line: PurchaseOrderLine, percent: number, facts: LineFacts): PurchaseOrderLine {
  return atSamePercentage(withChanges(line, { discountPercent: percent }), facts);
}

export function withUnitDiscount(line: PurchaseOrderLine, unitDiscount: number, facts: LineFacts): PurchaseOrderLine {
  const discounted = withChanges(line, { unitDiscount, discount: toPennies(unitDiscount * line.quantity) });
  return withTotals(atItsOwnPercentage(discounted), facts);
}

/** The discount of the whole line. It stands as typed until the next change: what it gives for a unit is in whole pennies. */
export function withDiscount(line: PurchaseOrderLine, discount: number, facts: LineFacts): PurchaseOrderLine {
  const discounted = withChanges(line, { discount });
  if (!line.quantity) return withTotals(discounted, facts);
  const unitDiscount = toPennies(discount / line.quantity);
  return withTotals(atItsOwnPercentage(withChanges(discounted, { unitDiscount })), facts);
}

/** How many pieces of plant are hired. The quantity follows once the period is known. */
export function withHireQuantity(line: PurchaseOrderLine, hired: number, facts: LineFacts): PurchaseOrderLine {
  const period = line.itemPlantHirePeriod;
  const quantity = period ? toFiveDecimals(hired * period) : line.quantity;
  return recalculate(withChanges(line, { plantHireQuantity: hired, quantity }), facts);
}

/** For how many of the item's days or weeks. The quantity follows once it is known how many pieces are hired. */
export function withHirePeriod(line: PurchaseOrderLine, period: number, facts: LineFacts): PurchaseOrderLine {
  const hired = line.plantHireQuantity;
  const quantity = hired ? toFiveDecimals(hired * period) : line.quantity;
  return recalculate(withChanges(line, { itemPlantHirePeriod: period, quantity }), facts);
}

/** Takes over what the cost item says, and as much of it as its estimate leaves. */
export function withItem(
  line: PurchaseOrderLine,
  item: ContractVariationItemReference,
  facts: LineFacts,
): PurchaseOrderLine {
  const quantity = Math.max(0, toFiveDecimals((item.estimatedTotalQuantity ?? 0) - (item.previousQty ?? 0)));
  const isPlantHire = !!item.plantDuration;
  const period = isPlantHire ? item.plantDurationPeriod : null;
  const chosen = withChanges(line, {
    itemReference: item.itemReference,
    lineType: item.itemLineType,
    description: item.description,
    unitOfMeasure: item.unitOfMeasure,
    price: toPennies(item.costRate),
    quantity,
    _isPlantHire: isPlantHire,
    itemPlantDuration: isPlantHire ? item.plantDuration : null,
    itemPlantHirePeriod: period,
    plantHireQuantity: period ? quantity / period : null,
    vatCode: line._vatCodeTakenFromSupplier ? line.vatCode : (item.purchaseVatCode ?? line.vatCode),
  });
  return atSamePercentage(chosen, facts);
}

/** From now on the code is the line's own: another item brings its own code along. */
export function withVatCode(line: PurchaseOrderLine, vatCode: number, facts: LineFacts): PurchaseOrderLine {
  return withTotals(withChanges(line, { vatCode, _vatCodeTakenFromSupplier: false }), facts);
}

function atSamePercentage(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  if (facts.company.useLineTotalPODiscounts) return recalculate(line, facts);
  const unitDiscount = toPennies((line.price / 100) * line.discountPercent);
  return recalculate(withChanges(line, { unitDiscount }), facts);
}

function atItsOwnPercentage(line: PurchaseOrderLine): PurchaseOrderLine {
  return withChanges(line, { discountPercent: calculateLineDiscountPercent(line) });
}
