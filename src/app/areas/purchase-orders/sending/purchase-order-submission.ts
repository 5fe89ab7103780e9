import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { TransactionType } from '../../../infrastructure/enums/documents';
import { localDay } from '../../../infrastructure/utils/dates';
import { penniesAsText, priceAsText } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { getLineDescription, itemOf } from '../order/purchase-order-line-rules';

/** Data needed to send an order, besides the order itself. */
export interface SubmissionFacts {
  company: Company;
  /** The user's id at the relay. */
  staffReference: string;
  /** Back offices with approvals also need the deleted lines of an order. */
  serverSupportsApprovals: boolean;
  /** The supplier's address, for an order to be e-mailed that has none itself. */
  supplierEmailAddress: string;
  /** The cost items of the variation that a line is booked to. */
  itemReferencesOf: (line: PurchaseOrderLine) => readonly ContractVariationItemReference[];
}

/** The contract and variation of a line. Lines known to the back office keep their own; others use the order's. */
export function bookingOf(line: PurchaseOrderLine, order: PurchaseOrder) {
  const { contractId, contractNumber, contractType, variationNumber } = line.serverId ? line : order;
  return { contractId, contractNumber, contractType, variationNumber };
}

/** The payload of an order. The back office relies on the order of the fields; undefined ones are left out. */
export function createPurchaseOrderSubmission(order: PurchaseOrder, facts: SubmissionFacts) {
  const lines = (facts.serverSupportsApprovals ? order.allLines : order.lines).filter(
    ({ isDeleted, serverId }) => !isDeleted || serverId,
  );
  return {
    staffReference: facts.staffReference,
    documentType: TransactionType.purchaseOrder,
    documentDate: localDay(order.orderDate),
    documentDueDate: localDay(order.dueDate),
    internalReference: order.internalReference,
    purchaseOrderNumber: order.purchaseOrderNumber,
    note: order.note,
    accountReference: order.supplierAccountReference,
    deliveryAddressReference: order.siteReference,
    deliveryAddressLine1: order.addressLine1,
    deliveryAddressLine2: order.addressLine2,
    deliveryAddressTown: order.addressTown,
    deliveryAddressCounty: order.addressCounty,
    deliveryAddressPostCode: order.addressPostCode,
    emailRequested: order._emailRequested,
    emailAddresses: order.emailAddress || (order._emailRequested ? facts.supplierEmailAddress : ''),
    id: Number(order.serverId) || null,
    rowVersion: Number(order.rowVersion) || null,
    contractType: order.contractType,
    documentChecked: checkedStatusOf(order, facts.company),
    details: lines.map(line => createSubmissionLine(line, order, facts)),
  };
}

function checkedStatusOf({ _isOverLimit, checkedStatus }: PurchaseOrder, company: Company): DefaultCheckedStatus {
  if (company.defaultPurchaseOrderCheckedStatus === DefaultCheckedStatus.unused) return DefaultCheckedStatus.unused;
  return checkedStatus && !_isOverLimit ? DefaultCheckedStatus.yes : DefaultCheckedStatus.no;
}

function createSubmissionLine(
  line: PurchaseOrderLine,
  order: PurchaseOrder,
  { staffReference, itemReferencesOf }: SubmissionFacts,
) {
  const itemReferences = itemReferencesOf(line);
  const item = itemOf(line, itemReferences);
  const { contractId, contractNumber, contractType, variationNumber } = bookingOf(line, order);
  return {
    staffReference,
    dueDate: dayAsPicked(line.dueDate),
    contractType,
    contractNumber,
    voNumber: variationNumber ?? undefined,
    itemReference: line.itemReference,
    lineType: line.lineType,
    description: getLineDescription(line, itemReferences),
    quantity: line.quantity,
    unitOfMeasure: line.unitOfMeasure,
    price: priceAsText(line.price),
    discountAsPercentage: line.shownDiscountPercent,
    discountAmount: penniesAsText(line.discount),
    unitRateDiscount: penniesAsText(line.unitDiscount),
    vatCode: line.vatCode === null ? undefined : String(line.vatCode),
    vatAmount: penniesAsText(line.vatAmount),
    netTotal: penniesAsText(line.netTotal),
    grossTotal: penniesAsText(line.grossTotal),
    text: line.text,
    itemPlantHirePeriod: line.itemPlantHirePeriod ?? 0,
    itemPlantHireQuantity: line.plantHireQuantity ?? 0,
    itemPlantHireDuration: line.itemPlantDuration ?? 0,
    contractId,
    variationNumber: variationNumber ?? undefined,
    id: Number(line.serverId) || null,
    rowVersion: Number(line.rowVersion) || null,
    isDeleted: line.isDeleted,
    // The estimate as the user saw it. The back office refuses the order if it has changed since.
    originalOrderedQuantity: item?.estimatedTotalQuantity ?? undefined,
    originalUnitPrice: item?.costRate,
    projectId: item?.projectId ?? undefined,
  };
}

/** In summer time, a picked day is stored as 23:00 UTC of the day before. Turns that back into the day picked. */
function dayAsPicked(dueDate: string): string {
  const day = localDay(dueDate);
  return day && !dueDate.startsWith(day) ? day : dueDate;
}
