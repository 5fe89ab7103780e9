import { immerable } from 'immer';
import {
  code,
  flag,
  type Kind,
  number,
  orNone,
  orNoneIfEmpty,
  Table,
  text,
} from '../../../infrastructure/database/table';
import { LineMode, PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { TableName } from '../../../infrastructure/enums/table-name';
import { uuid } from '../../../infrastructure/utils/uuid';

/** What was received against an order. Plant on hire and plant off-hires are stored as deliveries too. */
export class Delivery {
  static readonly [immerable] = true;
  uuid = uuid();
  companyUuid = '';
  /** For plant on hire, the back office's id of the record. */
  id = uuid();
  /**
   * The local key of the order when the delivery was created. Find the order by `poNumber` instead: it gets another key
   * if a download lacks it once.
   */
  purchaseOrderUuid: string | null = null;
  poNumber = '';
  postedDate: string | null = null;
  /** The number on the supplier's delivery note. */
  deliveryNumber = '';
  deliveryDate: string | null = null;
  internalRef = '';
  supplierRef = '';
  supplierName = '';
  transactionType = 'DELIVERY NOTE';
  siteReference = '';
  queryFlag = false;
  /** Loaded separately, like the lines. */
  deliveryNote: DeliveryNote | null = null;
  details: DeliveryLine[] = [];
  /**
   * Rises whenever the back office changes this plant on hire. An off-hire has the version that the user last saw or
   * sent.
   */
  purchaseDeliveryRowVersion = 0;
  _isDirty = false;
  /** Some of this plant has gone off hire, and the back office's new figures have not been downloaded yet. */
  _isLocked = false;
  /** True for plant on hire and for plant off-hires, false for all other deliveries. */
  _isOffHirePlant = false;
  /** Plant on hire has this mark if its off-hire has it. */
  _wasMovedManually = false;
  _isInOutbox = false;
  _hasBeenSent = false;
}

export class DeliveryLine {
  static readonly [immerable] = true;
  uuid = uuid();
  /** For plant on hire, the back office's id of the line. */
  id: string | null = null;
  deliveryUuid = '';
  /** The back office's ids of the order and of its line. */
  poId = '';
  poLineId = '';
  contractNumber = '';
  voNumber: number | null = null;
  itemRef = '';
  description = '';
  units = '';
  quantityOrdered = 0;
  quantityDeliveredPreviously = 0;
  /** Received with this delivery; for plant hire, the hire to charge. Null while the field is empty. */
  quantityDeliveredThis: number | null = 0;
  itemLineMode: LineMode = LineMode.notAssigned;
  itemPlantDuration: PurchaseOrderPlantDuration = PurchaseOrderPlantDuration.notDuration;
  plantHireQuantity = 0;
  itemHireStartDate: string | null = null;
  itemHireStartReference = '';
  itemHireStartQuantity = 0;
  itemHireEndDate: string | null = null;
  /** Null while the field is empty. */
  itemHireEndQuantity: number | null = 0;
  itemHireEndReference = '';
  purchaseDeliveryDetailRowVersion = 0;

  /** Plant that is charged by time. Plant without a hire period is delivered like anything else. */
  get isPlantHire(): boolean {
    return (
      this.itemLineMode === LineMode.plantHire && this.itemPlantDuration !== PurchaseOrderPlantDuration.notDuration
    );
  }
}

export class DeliveryNote {
  static readonly [immerable] = true;
  uuid = uuid();
  deliveryUuid = '';
  note: string | null = null;
  queryFlag = false;
}

/** Placeholders for "no date": the one the back office uses and the one this app sends. */
const noDate = ['0001-01-01T00:00:00', '0001-01-01T00:00:00.000Z'];
const dateOrNone = orNoneIfEmpty(text, ...noDate);
const hireStartReference: Kind<string> = { ...text, read: value => dateOrNone.read(value) ?? '' };
/** Derived from other columns: written for SQL queries, never read. */
const derived: Kind<boolean> = { ...flag, read: () => undefined };

function deliveryTableNamed(name: TableName) {
  return new Table(
    name,
    () => new Delivery(),
    column => ({
      uuid: column('uuid', text),
      id: column('id', text),
      poNumber: column('poNumber', text),
      postedDate: column('postedDate', orNone(text)),
      deliveryNumber: column('deliveryNumber', text),
      deliveryDate: column('deliveryDate', dateOrNone),
      internalRef: column('internalRef', text),
      supplierRef: column('supplierRef', text),
      supplierName: column('supplierName', text),
      transactionType: column('transactionType', text),
      siteReference: column('siteReference', text),
      queryFlag: column('queryFlag', flag),
      purchaseDeliveryRowVersion: column('purchaseDeliveryRowVersion', number),
      isDirty: column('_isDirty', flag),
      isLocked: column('_isLocked', flag),
      isOffHirePlant: column('_isOffHirePlant', flag),
      wasMovedManually: column('_wasMovedManually', flag),
      isInOutbox: column('_isInOutbox', flag),
      companyUuid: column('companyUuid', text),
      hasBeenSent: column('_hasBeenSent', flag),
      purchaseOrderUuid: column('purchaseOrderUuid', orNone(text)),
    }),
  );
}

function deliveryLineTableNamed(name: TableName) {
  return new Table(
    name,
    () => new DeliveryLine(),
    column => ({
      uuid: column('uuid', text),
      id: column('id', orNone(text)),
      deliveryUuid: column('deliveryUuid', text),
      purchaseOrderId: column('poId', text),
      purchaseOrderLineId: column('poLineId', text),
      contractNumber: column('contractNumber', text),
      voNumber: column('voNumber', orNone(number)),
      itemRef: column('itemRef', text),
      lineDescription: column('description', text),
      units: column('units', text),
      quantityOrdered: column('quantityOrdered', number),
      quantityDeliveredPreviously: column('quantityDeliveredPreviously', number),
      quantityDeliveredThis: column('quantityDeliveredThis', orNone(number)),
      itemLineMode: column('itemLineMode', code(LineMode)),
      itemPlantDuration: column('itemPlantDuration', code(PurchaseOrderPlantDuration)),
      plantHireQuantity: column('plantHireQuantity', number),
      itemHireStartDate: column('itemHireStartDate', dateOrNone),
      itemHireStartReference: column('itemHireStartReference', hireStartReference),
      itemHireStartQuantity: column('itemHireStartQuantity', number),
      itemHireEndQuantity: column('itemHireEndQuantity', orNone(number)),
      itemHireEndReference: column('itemHireEndReference', text),
      itemHireEndDate: column('itemHireEndDate', dateOrNone),
      purchaseDeliveryDetailRowVersion: column('purchaseDeliveryDetailRowVersion', number),
      isPlantHire: column('isPlantHire', derived),
    }),
    'deliveryUuid',
  );
}

function deliveryNoteTableNamed(name: TableName) {
  return new Table(
    name,
    () => new DeliveryNote(),
    column => ({
      uuid: column('uuid', text),
      deliveryUuid: column('deliveryUuid', text),
      note: column('note', orNone(text)),
      queryFlag: column('queryFlag', flag),
    }),
    'deliveryUuid',
  );
}

/** The user's deliveries and, with `isOffHirePlant` set, the plant on hire downloaded from the back office. */
export const deliveryTable = deliveryTableNamed(TableName.delivery);
export const deliveryLineTable = deliveryLineTableNamed(TableName.deliveryLine);
export const deliveryNoteTable = deliveryNoteTableNamed(TableName.deliveryNote);

/** The user's plant off-hires. */
export const plantOffHireTable = deliveryTableNamed(TableName.plantOnHireOutbox);
export const plantOffHireLineTable = deliveryLineTableNamed(TableName.plantOnHireLineOutbox);
export const plantOffHireNoteTable = deliveryNoteTableNamed(TableName.plantOnHireNoteOutbox);
