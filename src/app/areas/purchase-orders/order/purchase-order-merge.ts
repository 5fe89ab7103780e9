import { withChanges } from '../../../infrastructure/utils/changes';
import type { Contract } from '../../../services/reference/contract';
import { type PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import type { PurchaseOrderDetailLineFromServer, PurchaseOrderFromServer } from './purchase-order-from-server';
import {
  calculateLineNetTotal,
  checkIfLineExceedsEstimate,
  type LineFacts,
  withVat,
} from './purchase-order-line-rules';

/**
 * Merges the back office's lines into an order. Besides them, only new lines that were never sent stay: deletions on
 * the device are undone. `contracts` holds the contracts of the lines by `contractOf`.
 */
export function mergeServerLines(
  order: PurchaseOrder,
  details: readonly PurchaseOrderDetailLineFromServer[],
  contracts: ReadonlyMap<string, Pick<Contract, 'uuid' | 'contractType'>>,
): PurchaseOrderLine[] {
  const free = new Set(order.lines);
  const merged = new Map<string, PurchaseOrderLine>();
  for (const detail of details) {
    const local =
      findLine([...free], detail) ?? withChanges(new PurchaseOrderLine(), { purchaseOrderUuid: order.uuid });
    free.delete(local); // so that two equal lines don't match the same local one
    const { uuid: contractId, contractType } = contracts.get(contractOf(detail))!;
    const complete = { ...detail, contractType: detail.contractType ?? contractType };
    merged.set(local.uuid, takeOver(complete, withChanges(local, { contractId })));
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

/** Moves an order to a contract and variation. Unsent lines move with it and then need a new cost item. */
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

/** Calculates VAT, gross total and estimate marks of a downloaded line. */
export function withServerTotals(line: PurchaseOrderLine, facts: LineFacts): PurchaseOrderLine {
  const totalled = withVat(line, facts.vatRates);
  return withChanges(totalled, {
    ...checkIfLineExceedsEstimate(totalled, facts),
    serverGrossTotal: totalled.grossTotal,
    _needsAttention: false,
  });
}

/** Matches by back-office id, or by item and quantity if the local line has no id yet. */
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
  return withChanges(taken, {
    netTotal,
    bookedContractId: taken.contractId,
    bookedVariationNumber: taken.variationNumber,
    bookedItemReference: taken.itemReference,
    serverNetTotal: netTotal,
  });
}
