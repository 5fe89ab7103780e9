import { immerable } from 'immer';
import { flag, number, Table, text } from '../../../infrastructure/database/table';
import { LineMode } from '../../../infrastructure/enums/orders';
import { TableName } from '../../../infrastructure/enums/table-name';
import { dateOrNone } from '../../../services/reference/date-or-none';

/** A line of a document that waits for approval, with the budgeted or ordered figures. Missing numbers are 0. */
export class ApprovalDocumentLine {
  static readonly [immerable] = true;
  approvalUuid = '';
  companyUuid = '';
  documentDetailID = 0;
  hoursOrQuantity = 0;
  itemCostRate = 0;
  itemCostTotal = 0;
  itemVatCode = '';
  itemVatTotal = 0;
  itemDiscountTotal = 0;
  unitOfMeasure = '';
  itemLineType = '';
  description = '';
  accountOrStaffReference = '';
  itemDate: string | null = null;
  itemLineTypeDescription = '';
  itemPurchaseOrderTotal = 0;
  authRequired = false;
  expectedQty = 0;
  expectedPrice = 0;
  contractNumber = '';
  /** These two totals include this document. */
  qtyInvoicedOrOrderedToDate = 0;
  costInvoicedOrOrderedToDate = 0;
  expectedRate = 0;
  /** The order that the line is compared with; "0" if it is compared with the budget. */
  purchaseOrderNumber = '';
  /** Negative when retention is released. */
  lineRetention = 0;
  /** That of the whole document. */
  documentRetention = 0;
}

export const approvalDocumentLineTable = new Table(
  TableName.approvalDocumentLine,
  () => new ApprovalDocumentLine(),
  column => ({
    approvalUuid: column('approvalUuid', text),
    companyUuid: column('companyUuid', text),
    documentDetailID: column('documentDetailID', number),
    hoursOrQuantity: column('hoursOrQuantity', number),
    itemCostRate: column('itemCostRate', number),
    itemCostTotal: column('itemCostTotal', number),
    itemVatCode: column('itemVatCode', text),
    itemVatTotal: column('itemVatTotal', number),
    itemDiscountTotal: column('itemDiscountTotal', number),
    unitOfMeasure: column('unitOfMeasure', text),
    itemLineType: column('itemLineType', text),
    description: column('description', text),
    accountOrStaffReference: column('accountOrStaffReference', text),
    itemDate: column('itemDate', dateOrNone),
    itemLineTypeDescription: column('itemLineTypeDescription', text),
    itemPurchaseOrderTotal: column('itemPurchaseOrderTotal', number),
    authRequired: column('authRequired', flag),
    expectedQty: column('expectedQty', number),
    expectedPrice: column('expectedPrice', number),
    contractNumber: column('contractNumber', text),
    qtyInvoicedOrOrderedToDate: column('qtyInvoicedOrOrderedToDate', number),
    costInvoicedOrOrderedToDate: column('costInvoicedOrOrderedToDate', number),
    expectedRate: column('expectedRate', number),
    purchaseOrderNumber: column('purchaseOrderNumber', text),
    lineRetention: column('lineRetention', number),
    documentRetention: column('documentRetention', number),
  }),
  'approvalUuid',
);

const lineModes: Record<string, LineMode> = {
  lab: LineMode.labour,
  mat: LineMode.materials,
  pla: LineMode.plantHire,
  sun: LineMode.sundry,
  scn: LineMode.subContract,
};

export function lineType({ itemLineType }: ApprovalDocumentLine): LineMode {
  return lineModes[itemLineType.toLowerCase()] ?? LineMode.notAssigned;
}
