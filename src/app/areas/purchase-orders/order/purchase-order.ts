import { immerable } from 'immer';
import { code, flag, type Kind, money, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { ContractType, PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { TableName } from '../../../infrastructure/enums/table-name';
import { dateFromBackOffice } from '../../../infrastructure/utils/back-office-texts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay } from '../../../infrastructure/utils/dates';
import { priceAsText, toFiveDecimals, toPennies, withoutNoise } from '../../../infrastructure/utils/money';
import { uuid } from '../../../infrastructure/utils/uuid';
import type { PurchaseOrderDetailLineFromServer, PurchaseOrderFromServer } from './purchase-order-from-server';

/** An order created on the device, or recalled from the back office to be changed. */
export class PurchaseOrder {
  static readonly [immerable] = true;
  uuid = uuid();
  /** A copy of `uuid` that is stored but not used. */
  id = this.uuid;
  /** The back-office id of the supplier. */
  supplierId = '';
  purchaseOrderNumber = '';
  orderDate = localDay(new Date());
  dueDate = localDay(new Date());
  internalReference = '';
  checkedStatus = false;
  emailAddress = '';
  supplierAccountReference = '';
  addressLine1 = '';
  addressLine2 = '';
  addressTown = '';
  addressCounty = '';
  addressPostCode = '';
  /** The `uuid` of the site. */
  siteId: string | null = null;
  siteReference = '';
  note = '';
  /** The `uuid` of the contract. */
  contractId = '';
  contractNumber = '';
  contractType: ContractType | null = null;
  variationNumber: number | null = null;
  _hasBeenSent = false;
  _isDirty = false;
  _isNew = true;
  _emailRequested = false;
  _wasMovedManually = false;
  _isOverLimit = false;
  /** The number that the back office issued. It can be released as long as the order still has it. */
  _originalPoNumber = '';
  companyUuid = '';
  _wasRecalled = false;
  rowVersion: number | null = null;
  serverId: number | null = null;
  /** Every line, deleted ones included, in the order in which they were added. */
  allLines: PurchaseOrderLine[] = [];

  /** Copies the header from the back office's version. Lines, contract and whether it was sent stay as they are. */
  static setServerReturnedValues(order: PurchaseOrder, fromServer: PurchaseOrderFromServer): PurchaseOrder {
    return withChanges(order, {
      emailAddress: fromServer.emailAddress ?? '',
      addressLine1: fromServer.siteAddress1 ?? '',
      addressLine2: fromServer.siteAddress2 ?? '',
      addressTown: fromServer.siteTown ?? '',
      addressCounty: fromServer.siteCounty ?? '',
      addressPostCode: fromServer.sitePostcode ?? '',
      checkedStatus: Number(fromServer.documentChecked) === 1,
      note: fromServer.note ?? '',
      orderDate: dateFromBackOffice(fromServer.poDate),
      dueDate: dateFromBackOffice(fromServer.headerDueDate),
      supplierAccountReference: fromServer.supplierRef ?? '',
      internalReference: fromServer.internalRef ?? '',
      purchaseOrderNumber: fromServer.poNumber,
      siteReference: fromServer.siteReference ?? '',
      siteId: null,
      rowVersion: fromServer.rowVersion,
      serverId: fromServer.id,
      contractType: fromServer.contractType,
    });
  }

  /** The lines that count: all but the deleted ones. */
  get lines(): PurchaseOrderLine[] {
    return this.allLines.filter(line => !line.isDeleted);
  }
}

export class PurchaseOrderLine {
  static readonly [immerable] = true;
  uuid = uuid();
  contractId = '';
  contractNumber = '';
  contractType: ContractType | null = null;
  variationNumber: number | null = null;
  itemReference = '';
  lineType = '';
  description = '';
  quantity = 0;
  unitOfMeasure = '';
  price = 0;
  /** More precise than shown and sent. Otherwise, changing the quantity could put the discount a penny out. */
  discountPercent = 0;
  discount = 0;
  unitDiscount = 0;
  netTotal = 0;
  vatCode: number | null = null;
  vatAmount = 0;
  grossTotal = 0;
  dueDate = '';
  text = '';
  plantHireQuantity: number | null = null;
  itemPlantDuration: PurchaseOrderPlantDuration | null = null;
  itemPlantHirePeriod: number | null = null;
  _isNew = true;
  _isPlantHire = false;
  _needsAttention = false;
  _costExceedsEstimate = false;
  _qtyExceedsEstimate = false;
  _vatCodeTakenFromSupplier = false;
  purchaseOrderUuid = '';
  /** The back-office id of the line. */
  serverId: string | null = null;
  /** Hidden but still stored: the back office has to be told if it knows the line. */
  isDeleted = false;
  rowVersion: number | null = null;
  /** The cost item, quantity and totals that the back office has booked for the line. */
  bookedContractId = '';
  bookedVariationNumber: number | null = null;
  bookedItemReference = '';
  serverQty = 0;
  serverNetTotal = 0;
  serverGrossTotal = 0;

  get shownDiscountPercent(): number {
    return toFiveDecimals(this.discountPercent);
  }

  /** Copies the line's values from the back office's version. Net and gross total still have to be calculated. */
  static setServerReturnedValues(
    line: PurchaseOrderLine,
    fromServer: PurchaseOrderDetailLineFromServer,
  ): PurchaseOrderLine {
    const { quantityOrdered, itemDiscountTotal, itemPlantDuration, plantHireQuantity } = fromServer;
    const isPlantHire = (itemPlantDuration ?? 0) > 0;
    const formerPeriod = isPlantHire ? line.itemPlantHirePeriod : null;
    return withChanges(line, {
      dueDate: dateFromBackOffice(fromServer.itemDueDate),
      contractNumber: fromServer.contractNumber,
      contractType: fromServer.contractType,
      variationNumber: fromServer.voNumber,
      itemReference: fromServer.itemRef,
      lineType: fromServer.itemLineType ?? '',
      description: fromServer.description ?? '',
      unitOfMeasure: fromServer.units ?? '',
      quantity: quantityOrdered,
      serverQty: quantityOrdered,
      price: fromServer.itemCostRate,
      discountPercent: fromServer.itemDiscountPercentage,
      discount: toPennies(itemDiscountTotal),
      unitDiscount: quantityOrdered ? toPennies(itemDiscountTotal / quantityOrdered) : line.unitDiscount,
      vatCode: fromServer.itemPurchaseVatCode,
      vatAmount: fromServer.itemVatTotal,
      text: fromServer.text ?? '',
      plantHireQuantity,
      itemPlantDuration,
      itemPlantHirePeriod: plantHireQuantity ? withoutNoise(quantityOrdered / plantHireQuantity) : formerPeriod,
      serverId: String(fromServer.id),
      rowVersion: fromServer.rowVersion,
      _isPlantHire: isPlantHire,
      _isNew: false,
    });
  }
}

export const purchaseOrderTable = new Table(
  TableName.purchaseOrderNew,
  () => new PurchaseOrder(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    supplierId: column('supplierId', text),
    purchaseOrderNumber: column('purchaseOrderNumber', text),
    orderDate: column('orderDate', text),
    dueDate: column('dueDate', text),
    internalReference: column('internalReference', text),
    checkedStatus: column('checkedStatus', flag),
    emailAddress: column('emailAddress', text),
    accountReference: column('supplierAccountReference', text),
    addressLine1: column('addressLine1', text),
    addressLine2: column('addressLine2', text),
    addressTown: column('addressTown', text),
    addressCounty: column('addressCounty', text),
    addressPostCode: column('addressPostCode', text),
    siteId: column('siteId', orNone(text)),
    siteReference: column('siteReference', text),
    note: column('note', text),
    contractId: column('contractId', text),
    contractNumber: column('contractNumber', text),
    contractType: column('contractType', orNone(code(ContractType))),
    variationNumber: column('variationNumber', orNone(number)),
    hasBeenSent: column('_hasBeenSent', flag),
    isDirty: column('_isDirty', flag),
    isNew: column('_isNew', flag),
    emailRequested: column('_emailRequested', flag),
    wasMovedManually: column('_wasMovedManually', flag),
    isOverLimit: column('_isOverLimit', flag),
    originalPoNumber: column('_originalPoNumber', text),
    companyUuid: column('companyUuid', text),
    wasRecalled: column('_wasRecalled', flag),
    rowVersion: column('rowVersion', orNone(number)),
    serverId: column('serverId', orNone(number)),
  }),
);

/** Stored as text with at least two decimals. */
const unitPrice: Kind<number> = { read: number.read, write: priceAsText };

export const purchaseOrderLineTable = new Table(
  TableName.purchaseOrderLineNew,
  () => new PurchaseOrderLine(),
  column => ({
    uuid: column('uuid', text),
    contractId: column('contractId', text),
    contractNumber: column('contractNumber', text),
    contractType: column('contractType', orNone(code(ContractType))),
    variationNumber: column('variationNumber', orNone(number)),
    itemReference: column('itemReference', text),
    lineType: column('lineType', text),
    description: column('description', text),
    quantity: column('quantity', number),
    unitOfMeasure: column('unitOfMeasure', text),
    price: column('price', unitPrice),
    discountPercent: column('discountPercent', number),
    discount: column('discount', money),
    unitDiscount: column('unitDiscount', money),
    netTotal: column('netTotal', money),
    vatCode: column('vatCode', orNone(number)),
    vatAmount: column('vatAmount', money),
    grossTotal: column('grossTotal', money),
    dueDate: column('dueDate', text),
    lineText: column('text', text),
    plantHireQuantity: column('plantHireQuantity', orNone(number)),
    itemPlantDuration: column('itemPlantDuration', orNone(code(PurchaseOrderPlantDuration))),
    itemPlantHirePeriod: column('itemPlantHirePeriod', orNone(number)),
    isNew: column('_isNew', flag),
    isPlantHire: column('_isPlantHire', flag),
    needsAttention: column('_needsAttention', flag),
    costExceedsEstimate: column('_costExceedsEstimate', flag),
    qtyExceedsEstimate: column('_qtyExceedsEstimate', flag),
    vatCodeTakenFromSupplier: column('_vatCodeTakenFromSupplier', flag),
    purchaseOrderUuid: column('purchaseOrderUuid', text),
    serverId: column('serverId', orNone(text)),
    isDeleted: column('isDeleted', flag),
    rowVersion: column('rowVersion', orNone(number)),
    bookedContractId: column('bookedContractId', text),
    bookedVariationNumber: column('bookedVariationNumber', orNone(number)),
    bookedItemReference: column('bookedItemReference', text),
    serverQty: column('serverQty', number),
    serverNetTotal: column('serverNetTotal', money),
    serverGrossTotal: column('serverGrossTotal', money),
  }),
  'purchaseOrderUuid',
);
