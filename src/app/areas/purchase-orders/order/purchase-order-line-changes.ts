import { withChanges } from '../../../infrastructure/utils/changes';
import { toFiveDecimals, toPennies, withoutNoise } from '../../../infrastructure/utils/money';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { PurchaseOrderLine } from './purchase-order';
import { type LineFacts, withTotals } from './purchase-order-line-rules';

/*
 * Functions that change one value of a line and update those that depend on it. A discount stays exactly as entered,
 * whether as an amount or as a percentage. When the quantity or price changes, its percentage stays the same.
 */

export function withQuantity(line: PurchaseOrderLine, quantity: number, facts: LineFacts): PurchaseOrderLine {
  return atSameDiscount(line, { quantity }, facts);
}

export function withPrice(line: PurchaseOrderLine, price: number, facts: LineFacts): PurchaseOrderLine {
  return atSameDiscount(line, { price: toPennies(price) }, facts);
}

export function withDiscountPercent(line: PurchaseOrderLine, percent: number, facts: LineFacts): PurchaseOrderLine {
  const discount = toPennies((line.quantity * line.price * percent) / 100);
  const unitDiscount = toPennies((line.price / 100) * percent);
  return withTotals(withChanges(line, { discountPercent: percent, discount, unitDiscount }), facts);
}

export function withUnitDiscount(line: PurchaseOrderLine, unitDiscount: number, facts: LineFacts): PurchaseOrderLine {
  const discountPercent = percentOf(unitDiscount, line.price);
  return withChanges(withDiscount(line, toPennies(unitDiscount * line.quantity), facts), {
    unitDiscount,
    discountPercent,
  });
}

/** Sets the discount of the whole line. */
export function withDiscount(line: PurchaseOrderLine, discount: number, facts: LineFacts): PurchaseOrderLine {
  const { quantity, price } = line;
  const unitDiscount = quantity ? toPennies(discount / quantity) : 0;
  const discountPercent = percentOf(discount, quantity * price);
  return withTotals(withChanges(line, { discount, unitDiscount, discountPercent }), facts);
}

function percentOf(discount: number, price: number): number {
  return price ? withoutNoise((discount / price) * 100) : 0;
}

/** Sets how many items of plant are hired. Once the hire period is known, this also sets the quantity. */
export function withHireQuantity(line: PurchaseOrderLine, hired: number, facts: LineFacts): PurchaseOrderLine {
  const period = line.itemPlantHirePeriod;
  const quantity = period ? toFiveDecimals(hired * period) : line.quantity;
  return atSameDiscount(line, { plantHireQuantity: hired, quantity }, facts);
}

/** Sets the hire period in the cost item's unit. Once the number of items is known, this also sets the quantity. */
export function withHirePeriod(line: PurchaseOrderLine, period: number, facts: LineFacts): PurchaseOrderLine {
  const hired = line.plantHireQuantity;
  const quantity = hired ? toFiveDecimals(hired * period) : line.quantity;
  return atSameDiscount(line, { itemPlantHirePeriod: period, quantity }, facts);
}

/** Copies the values of a cost item. The quantity is what remains of its estimate. */
export function withItem(
  line: PurchaseOrderLine,
  item: ContractVariationItemReference,
  facts: LineFacts,
): PurchaseOrderLine {
  const quantity = Math.max(0, toFiveDecimals((item.estimatedTotalQuantity ?? 0) - (item.previousQty ?? 0)));
  const isPlantHire = !!item.plantDuration;
  const period = isPlantHire ? item.plantDurationPeriod : null;
  const chosen = {
    itemReference: item.itemReference,
    lineType: item.itemLineType,
    description: item.description,
    unitOfMeasure: item.unitOfMeasure,
    price: item.costRate,
    quantity,
    _isPlantHire: isPlantHire,
    itemPlantDuration: isPlantHire ? item.plantDuration : null,
    itemPlantHirePeriod: period,
    plantHireQuantity: period ? withoutNoise(quantity / period) : null,
    vatCode: line._vatCodeTakenFromSupplier ? line.vatCode : (item.purchaseVatCode ?? line.vatCode),
  };
  return atSameDiscount(line, chosen, facts);
}

/** Drops the mark of a supplier's VAT code, so that choosing another cost item replaces the code. */
export function withVatCode(line: PurchaseOrderLine, vatCode: number, facts: LineFacts): PurchaseOrderLine {
  return withTotals(withChanges(line, { vatCode, _vatCodeTakenFromSupplier: false }), facts);
}

/** Keeps the discount's percentage, or its amount if it was entered before there was a quantity and price. */
function atSameDiscount(
  line: PurchaseOrderLine,
  changes: Partial<PurchaseOrderLine>,
  facts: LineFacts,
): PurchaseOrderLine {
  const changed = withChanges(line, changes);
  const isOnlyAmount = line.discount && !(line.quantity * line.price);
  return isOnlyAmount
    ? withDiscount(changed, line.discount, facts)
    : withDiscountPercent(changed, line.discountPercent, facts);
}
