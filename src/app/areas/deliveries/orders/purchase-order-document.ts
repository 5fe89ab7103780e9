import { immerable } from 'immer';
import { code, flag, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { LineMode, OrderStatus, PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { TableName } from '../../../infrastructure/enums/table-name';

/** An order of the back office against which deliveries can be recorded. Its lines are loaded separately. */
export class PurchaseOrderDocument {
  static readonly [immerable] = true;
  uuid = '';
  poNumber = '';
  poDate = '';
  internalRef = '';
  supplierRef = '';
  supplierName = '';
  transactionType = '';
  siteReference = '';
  siteAddress = '';
  /** The distinct contract numbers of its lines, joined by " - ". */
  contractNumbers = '';
  dueDate = '';
  orderStatus: OrderStatus | null = null;
  companyUuid = '';
  documentChecked = false;
  details: PurchaseOrderDocumentDetailLine[] = [];
}

export class PurchaseOrderDocumentDetailLine {
  static readonly [immerable] = true;
  uuid = '';
  purchaseOrderUuid = '';
  id = '';
  /** The back office's key of the line within its order. */
  lineId = '';
  itemDueDate = '';
  contractNumber = '';
  voNumber: number | null = null;
  itemRef = '';
  description = '';
  units = '';
  quantityOrdered = 0;
  quantityDeliveredPreviously = 0;
  quantityDeliveredThis = 0;
  itemLineMode: LineMode | null = null;
  itemPlantDuration: PurchaseOrderPlantDuration | null = null;
  plantHireQuantity: number | null = null;
}

export const purchaseOrderDocumentTable = new Table(
  TableName.deliveryOrder,
  () => new PurchaseOrderDocument(),
  column => ({
    uuid: column('uuid', text),
    poNumber: column('poNumber', text),
    poDate: column('poDate', text),
    internalRef: column('internalRef', text),
    supplierRef: column('supplierRef', text),
    supplierName: column('supplierName', text),
    transactionType: column('transactionType', text),
    siteReference: column('siteReference', text),
    contractNumbers: column('contractNumbers', text),
    dueDate: column('dueDate', text),
    siteAddress: column('siteAddress', text),
    orderStatus: column('orderStatus', orNone(code(OrderStatus))),
    companyUuid: column('companyUuid', text),
    documentChecked: column('documentChecked', flag),
  }),
);

export const purchaseOrderDocumentDetailLineTable = new Table(
  TableName.deliveryOrderLine,
  () => new PurchaseOrderDocumentDetailLine(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    lineId: column('lineId', text),
    itemDueDate: column('itemDueDate', text),
    contractNumber: column('contractNumber', text),
    voNumber: column('voNumber', orNone(number)),
    itemRef: column('itemRef', text),
    description: column('description', text),
    units: column('units', text),
    quantityOrdered: column('quantityOrdered', number),
    quantityDeliveredPreviously: column('quantityDeliveredPreviously', number),
    quantityDeliveredThis: column('quantityDeliveredThis', number),
    itemLineMode: column('itemLineMode', orNone(code(LineMode))),
    itemPlantDuration: column('itemPlantDuration', orNone(code(PurchaseOrderPlantDuration))),
    plantHireQuantity: column('plantHireQuantity', orNone(number)),
    purchaseOrderUuid: column('purchaseOrderUuid', text),
  }),
  'purchaseOrderUuid',
);
