import { withChanges } from '../../../infrastructure/utils/changes';
import { toPennies } from '../../../infrastructure/utils/money';
import type { Contract } from '../../../services/reference/contract';
import { type PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import type { PurchaseOrderDetailLineFromServer, PurchaseOrderFromServer } from './purchase-order-from-server';
import { calculateLineNetTotal, type LineFacts, withTotals } from './purchase-order-line-rules';

/**
 * The order's lines as the back office has them. Lines that it no longer has go, also deleted ones that it would be told
 * about; a new line that it has not been sent yet stays. `contracts` are those of the lines, by `contractOf`.
 */
export function mergeServerLines(
  order: PurchaseOrder,
  details: readonly PurchaseOrderDetailLineFromServer[],
  contracts: ReadonlyMap<string, Pick<Contract, 'uuid'>>,
): PurchaseOrderLine[] {
  const free = new Set(order.lines);
  const merged = new Map<string, PurchaseOrderLine>();
  for (const detail of details) {
    const local =
      findLine([...free], detail) ?? withChanges(new PurchaseOrderLine(), { purchaseOrderUuid: order.uuid });
    free.delete(local); // two equal lines of the back office are two lines here
    const contractId = contracts.get(contractOf(detail))!.uuid;
    merged.set(local.uuid, takeOver(detail, withChanges(local, { contractId })));
  }
  const isUnsent = (line: PurchaseOrderLine) => !line.serverId && !order._hasBeenSent;
  const staying = order.allLines.filter(line => merged.has(line.uuid) || isUnsent(line));
  // A merged line takes the place of the local one; those that are new here come last.
  return [...new Map([...staying.map(line => [line.uuid, line] as const), ...merged]).values()];
}

/** Contracts of different types can have the same number. */
export function contractOf({ contractNumber, contractType }: PurchaseOrderDetailLineFromServer): string {
  return `${contractType} ${contractNumber}`;
}

/** Whether an order of the back office is booked to more than one contract. */
export function hasSeveralContracts({ details }: PurchaseOrderFromServer): boolean {
  return new Set(details.map(contractOf)).size > 1;
}

/** Books an order. A line that the back office doesn't know yet comes along, and needs a cost item of its new variation. */
export function bookTo(order: PurchaseOrder, contract: Contract, variationNumber: number): PurchaseOrder {
  const { uuid: contractId, contractNumber, contractType } = contract;
  const booking = { contractId, contractNumber, contractType, variationNumber };
  const allLines = order.allLines.map(line => {
    const isThere = line.contractId === contractId && line.variationNumber === variationNumber;
    return isThere || line.serverId
      ? line
      : withChanges(line, { ...booking, itemReference: '', _needsAttention: true });
  });
  return withChanges(order, { ...booking, allLines });
}

/** The totals of a line that has just come from the back office: from now on what it has booked. */
export function withServerTotals(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  const totalled = withTotals(line, facts);
  const hasRate = facts.vatRates.some(({ vatCode }) => vatCode === line.vatCode);
  const vatAmount = hasRate ? totalled.vatAmount : line.vatAmount;
  const grossTotal = toPennies(totalled.netTotal + vatAmount);
  return withChanges(totalled, { vatAmount, grossTotal, serverGrossTotal: grossTotal });
}

/** By the back office's id; a line that has none yet by what it orders. */
function findLine(lines: readonly PurchaseOrderLine[], detail: PurchaseOrderDetailLineFromServer) {
  return (
    lines.find(({ serverId }) => serverId === String(detail.id)) ??
    lines.find(
      ({ serverId, itemReference, quantity }) =>
        !serverId && itemReference === detail.itemRef && quantity === detail.quantityOrdered,
    )
  );
}

function takeOver(detail: PurchaseOrderDetailLineFromServer, line: PurchaseOrderLine): PurchaseOrderLine {
  const taken = PurchaseOrderLine.setServerReturnedValues(line, detail);
  const netTotal = calculateLineNetTotal(taken);
  return withChanges(taken, { netTotal, serverNetTotal: netTotal });
}
