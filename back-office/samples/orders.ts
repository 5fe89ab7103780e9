import { ContractType, PurchaseOrderPlantDuration } from '../../src/app/infrastructure/enums/orders.ts';
import type { Contract } from '../areas/contracts.ts';
import type { PurchaseOrder, PurchaseOrderLine } from '../areas/purchase-orders.ts';
import { daysFromToday } from '../dates.ts';
import { roundToPence } from '../money.ts';
import { type RowOf, rowsOf } from './rows.ts';
import { vatRates } from './units-and-rates.ts';

const orderColumns = {
  number: String,
  supplier: String,
  /** The number of a quoted job. The order is delivered to its site. */
  job: String,
  /** Days from today. */
  ordered: Number,
  due: Number,
  reference: String,
  isChecked: (cell: string) => cell !== 'unchecked',
  isInvoiced: (cell: string) => cell === 'invoiced',
};
type Order = RowOf<typeof orderColumns>;

const lineColumns = { order: String, job: String, item: String, quantity: Number, delivered: Number };
type Line = RowOf<typeof lineColumns>;

/** The id of the last sample order. Orders that users send follow it. */
const lastId = 9000;

/** The orders in the sample data. Their lines are for cost items of their jobs. */
export function ordersFor(orderTable: string, lineTable: string, contracts: readonly Contract[]): PurchaseOrder[] {
  const quoted = contracts.filter(({ contractType }) => contractType === ContractType.quoted);
  const jobs = new Map(quoted.map(contract => [contract.contractNumber, contract]));
  const vatOf = new Map(vatRates().map(({ vatCode, vatRatePercentage }) => [vatCode, vatRatePercentage]));
  const lines = Map.groupBy(rowsOf(lineColumns, lineTable), ({ order }) => order);
  const orders = rowsOf(orderColumns, orderTable);
  return orders.map((order, i) => {
    const id = lastId + 1 - orders.length + i;
    return {
      ...headerOf(order, jobs.get(order.job)!),
      id,
      details: (lines.get(order.number) ?? []).map((line, j) => ({
        ...lineOf(line, jobs.get(line.job)!, vatOf),
        id: (id * 100 + 1) * 1000 + j,
        itemDueDate: daysFromToday(order.due),
      })),
    };
  });
}

function headerOf(
  { number, supplier, ordered, due, reference, isChecked, isInvoiced }: Order,
  job: Contract,
): Omit<PurchaseOrder, 'id' | 'details'> {
  return {
    poNumber: number.padStart(10, '0'),
    poDate: daysFromToday(ordered),
    headerDueDate: daysFromToday(due),
    internalRef: reference,
    supplierRef: supplier,
    siteReference: job.siteReference,
    siteAddress1: job.address1,
    siteAddress2: job.address2,
    siteTown: job.addressTown,
    siteCounty: job.addressCounty,
    sitePostcode: job.postCode,
    emailAddress: '',
    documentChecked: isChecked,
    isInvoiced,
    note: '',
    rowVersion: 1,
    contractType: job.contractType,
  };
}

function lineOf(
  { job: number, item: reference, quantity, delivered }: Line,
  job: Contract,
  vatOf: ReadonlyMap<number, number>,
): Omit<PurchaseOrderLine, 'id' | 'itemDueDate'> {
  const item = job.variations[0]!.itemReferences.find(({ itemReference }) => itemReference === reference);
  if (!item) throw new Error(`Job ${number} has no ${reference}`);
  const isHired = item.plantDuration !== PurchaseOrderPlantDuration.notDuration;
  const vatCode = item.purchaseVatCode ?? 0;
  return {
    contractNumber: number,
    voNumber: 0,
    itemRef: reference,
    description: item.description,
    units: item.unitOfMeasure,
    quantityOrdered: quantity,
    quantityDelivered: delivered,
    itemPlantDuration: item.plantDuration,
    plantHireQuantity: isHired ? quantity / item.plantDurationPeriod : 0,
    itemCostRate: item.costRate,
    itemDiscountPercentage: 0,
    itemDiscountTotal: 0,
    itemPurchaseVatCode: vatCode,
    itemLineType: item.itemLineType,
    itemVatTotal: roundToPence((quantity * item.costRate * vatOf.get(vatCode)!) / 100),
    text: '',
    rowVersion: 1,
    contractType: job.contractType,
  };
}
