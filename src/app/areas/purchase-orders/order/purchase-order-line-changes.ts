import { withChanges } from '../../../infrastructure/utils/changes';
import { toFiveDecimals, toPennies } from '../../../infrastructure/utils/money';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { PurchaseOrderLine } from './purchase-order';
import { calculateLineDiscountPercent, type LineFacts, recalculate, withTotals } from './purchase-order-line-rules';

/*
 * Functions that change one value of a line and update those that depend on it. The last discount entered counts: an
 * amount sets the percentage, which is then kept when the price or quantity changes.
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

/** Sets the discount of the whole line. It stays as typed until another change recalculates it from rounded values. */
export function withDiscount(line: PurchaseOrderLine, discount: number, facts: LineFacts): PurchaseOrderLine {
  const discounted = withChanges(line, { discount });
  if (!line.quantity) return withTotals(discounted, facts);
  const unitDiscount = toPennies(discount / line.quantity);
  return withTotals(atItsOwnPercentage(withChanges(discounted, { unitDiscount })), facts);
}

/** Sets how many items of plant are hired. Once the hire period is known, this also sets the quantity. */
export function withHireQuantity(line: PurchaseOrderLine, hired: number, facts: LineFacts): PurchaseOrderLine {
  const period = line.itemPlantHirePeriod;
  const quantity = period ? toFiveDecimals(hired * period) : line.quantity;
  return recalculate(withChanges(line, { plantHireQuantity: hired, quantity }), facts);
}

/** Sets the hire period in the cost item's unit. Once the number of items is known, this also sets the quantity. */
export function withHirePeriod(line: PurchaseOrderLine, period: number, facts: LineFacts): PurchaseOrderLine {
  const hired = line.plantHireQuantity;
  const quantity = hired ? toFiveDecimals(hired * period) : line.quantity;
  return recalculate(withChanges(line, { itemPlantHirePeriod: period, quantity }), facts);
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

/** Drops the mark of a supplier's VAT code, so that choosing another cost item replaces the code. */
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
