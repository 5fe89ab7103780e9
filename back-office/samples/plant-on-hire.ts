import { LineMode } from '../../src/app/infrastructure/enums/orders.ts';
import { noDate, type PlantOnHire, type PlantOnHireLine } from '../areas/plant-on-hire.ts';
import type { PurchaseOrder } from '../areas/purchase-orders.ts';
import type { Supplier } from '../areas/reference-lists.ts';
import { daysFromToday, midnight } from '../dates.ts';
import { type RowOf, rowsOf } from './rows.ts';

const columns = {
  delivery: String,
  order: String,
  /** Days from today. */
  delivered: Number,
  reference: String,
  note: String,
  isQuery: (cell: string) => cell === 'query',
};

const lineColumns = { delivery: String, item: String, quantity: Number, start: Number, reference: String };
type Line = RowOf<typeof lineColumns>;

/** The plant on hire in the sample data. Each line refers to a line of the order that it was delivered for. */
export function plantOnHireFor(
  table: string,
  lineTable: string,
  orders: readonly PurchaseOrder[],
  suppliers: readonly Supplier[],
): PlantOnHire[] {
  const ordersByNumber = new Map(orders.map(order => [order.poNumber, order]));
  const names = new Map(suppliers.map(({ accountReference, name }) => [accountReference, name]));
  const lines = Map.groupBy(rowsOf(lineColumns, lineTable), ({ delivery }) => delivery);
  return rowsOf(columns, table).map(({ delivery, order: number, delivered, reference, note, isQuery }, i) => {
    const order = ordersByNumber.get(number.padStart(10, '0'))!;
    const id = 5001 + i;
    return {
      id,
      poNumber: order.poNumber,
      postedDate: midnight(daysFromToday(delivered + 1)),
      deliveryNumber: delivery,
      deliveryDate: midnight(daysFromToday(delivered)),
      internalRef: reference,
      supplierRef: order.supplierRef,
      supplierName: names.get(order.supplierRef) ?? '',
      transactionType: 'DELIVERY NOTE',
      siteReference: order.siteReference,
      queryFlag: false,
      purchaseDeliveryRowVersion: 1,
      ...(note && { deliveryNote: { note, queryFlag: isQuery } }),
      details: (lines.get(delivery) ?? []).map((line, j) => ({ ...lineOf(line, order), id: id * 100 + j })),
    };
  });
}

function lineOf({ item, quantity, start, reference }: Line, order: PurchaseOrder): Omit<PlantOnHireLine, 'id'> {
  const ordered = order.details.find(({ itemRef }) => itemRef === item);
  if (!ordered) throw new Error(`Order ${order.poNumber} has no ${item}`);
  return {
    poId: order.id,
    poLineId: ordered.id,
    contractNumber: ordered.contractNumber,
    voNumber: ordered.voNumber,
    itemRef: item,
    description: ordered.description,
    units: ordered.units,
    quantityOrdered: ordered.quantityOrdered,
    quantityDeliveredPreviously: ordered.quantityDelivered ?? 0,
    quantityDeliveredThis: 0,
    itemLineMode: LineMode.plantHire,
    itemPlantDuration: ordered.itemPlantDuration,
    plantHireQuantity: ordered.plantHireQuantity,
    itemHireStartDate: midnight(daysFromToday(start)),
    itemHireStartReference: reference,
    itemHireStartQuantity: quantity,
    itemHireEndQuantity: 0,
    itemHireEndReference: '',
    itemHireEndDate: noDate,
    purchaseDeliveryDetailRowVersion: 1,
  };
}
