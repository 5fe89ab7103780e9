import type { Contract } from '../../../services/reference/contract';
import { withinEstimates } from '../../../services/reference/estimates';
import type { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { deliveryAddressOf } from './purchase-order-rules';

/** Header changes that also affect the lines. A `variationNumber` of null leaves the choice to the user. */

export function moveToContract(order: PurchaseOrder, contract: Contract, variationNumber: number | null): void {
  const { uuid: contractId, contractNumber, contractType, siteReference } = contract;
  const moved = { contractId, contractNumber, contractType };
  Object.assign(order, moved, { siteReference, ...deliveryAddressOf(contract) });
  for (const line of order.lines) Object.assign(line, moved);
  moveToVariation(order, variationNumber);
}

/** Cost items belong to a variation, so every line has to be given one again. */
export function moveToVariation(order: PurchaseOrder, variationNumber: number | null): void {
  order.variationNumber = variationNumber;
  const reset = { variationNumber, itemReference: '', _needsAttention: true, ...withinEstimates };
  for (const line of order.lines) Object.assign(line, reset);
}

/** Replaces the line with the same `uuid`, or appends a new one. */
export function putLine(order: PurchaseOrder, line: PurchaseOrderLine): void {
  const place = order.allLines.findIndex(({ uuid }) => uuid === line.uuid);
  order.allLines[place < 0 ? order.allLines.length : place] = line;
}
