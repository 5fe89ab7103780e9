import {
  ContractProjectStatus,
  ContractType,
  PurchaseOrderPlantDuration,
} from '../../src/app/infrastructure/enums/orders.ts';
import type { Contract, ItemReference, Variation } from '../areas/contracts.ts';
import type { Customer, Site } from '../areas/reference-lists.ts';
import { daysFromToday } from '../dates.ts';
import { roundToPence } from '../money.ts';
import { numberOrNone, type RowOf, rowsOf } from './rows.ts';

/** Cost items, in the order in which a job needs them. Quantities are for a job of size 1. */
const costItemColumns = {
  trade: String,
  reference: String,
  lineType: String,
  description: String,
  unit: String,
  rate: Number,
  vatCode: numberOrNone,
  /** Without one, the item has no estimate. */
  quantity: numberOrNone,
  hire: (cell: string) => codeOf(PurchaseOrderPlantDuration, cell || 'notDuration'),
  period: Number,
};
type CostItem = RowOf<typeof costItemColumns>;
export const costItemsOf = (table: string): CostItem[] => rowsOf(costItemColumns, table);

const jobColumns = {
  number: String,
  type: (cell: string) => codeOf(ContractType, cell),
  site: String,
  status: (cell: string) => codeOf(ContractProjectStatus, cell),
  /** Days from today; a job without them has no dates yet. */
  start: numberOrNone,
  end: numberOrNone,
  manager: String,
  size: Number,
  /** Trades of the main works, separated by spaces. Empty if the job has no main works. */
  trades: String,
};
type Job = RowOf<typeof jobColumns>;
export const jobsOf = (table: string): Job[] => rowsOf(jobColumns, table);

const extraColumns = {
  job: String,
  type: (cell: string) => codeOf(ContractType, cell),
  number: Number,
  title: String,
  /** 1, or 2 while the client has not agreed to it. */
  status: Number,
  size: Number,
  trades: String,
};
type Extra = RowOf<typeof extraColumns>;
export const extrasOf = (table: string): Extra[] => rowsOf(extraColumns, table);

const taskListColumns = { id: Number, job: String, type: (cell: string) => codeOf(ContractType, cell) };
type TaskList = RowOf<typeof taskListColumns>;
export const taskListsOf = (table: string): TaskList[] => rowsOf(taskListColumns, table);

interface RelatedData {
  customers: Customer[];
  sites: Site[];
  costItems: CostItem[];
  extras: Extra[];
  taskLists: TaskList[];
}

/** Builds contracts and quotations from jobs and their extras, with an estimate for each cost item. */
export function contractsFor(jobs: Job[], { customers, sites, costItems, extras, taskLists }: RelatedData): Contract[] {
  const siteOf = new Map(sites.map(site => [site.siteRef, site]));
  const customerOf = new Map(customers.map(customer => [customer.accountReference, customer]));
  const taskListOf = new Map(taskLists.map(({ id, type, job }) => [`${type} ${job}`, id]));
  const extrasByJob = Map.groupBy(extras, ({ type, job }) => `${type} ${job}`);

  return jobs.map((job, i) => {
    const site = siteOf.get(job.site);
    const customer = customerOf.get(site?.accountReference ?? '');
    const projectId = 7001 + i;
    const mainWorks = { ...job, number: 0, title: 'Main contract works', status: 1 };
    const works = [...(job.trades ? [mainWorks] : []), ...(extrasByJob.get(`${job.type} ${job.number}`) ?? [])];
    return {
      contractType: job.type,
      contractNumber: job.number,
      accountReference: site?.accountReference ?? '',
      clientName: customer?.name ?? '',
      siteReference: site?.siteRef ?? '',
      subContractorsVatCodeFromPurchaseLedger: customer?.reverseChargeVat ?? false,
      address1: site?.address1 ?? '',
      address2: site?.address2 ?? '',
      addressTown: site?.addressTown ?? '',
      addressCounty: site?.addressCounty ?? '',
      postCode: site?.postCode ?? '',
      quoteNumber: job.type === ContractType.quoted ? Number(job.number) : projectId,
      taskItemNumber: taskListOf.get(`${job.type} ${job.number}`) ?? null,
      projectStatus: job.status,
      assignedTo: job.manager,
      projectId,
      projectStartDate: job.start === null ? '1900-01-01' : daysFromToday(job.start),
      projectEndDate: job.end === null ? '1899-12-30' : daysFromToday(job.end),
      variations: works.map(work => variationOf(work, costItems, progressOf(job), projectId)),
    };
  });
}

function variationOf(
  { number, title, status, size, trades }: Omit<Extra, 'job' | 'type'>,
  costItems: CostItem[],
  progress: number | null,
  projectId: number,
): Variation {
  const items = costItems.filter(({ trade }) => trades.split(' ').includes(trade));
  const itemReferences = items.map((item, i) => ({
    ...estimate(item, size, usedAt(progress, i / items.length, i)),
    projectId,
    vivovOvevavItemNum: i + 1,
  }));
  return { number, title, status, itemReferences };
}

/** From 0 to 1; null for a job that has yet to begin. */
function progressOf({ status, start, end }: Job): number | null {
  if (status === ContractProjectStatus.complete) return 1;
  if (status !== ContractProjectStatus.won || start === null || end === null || start > 0) return null;
  return Math.min(-start / (end - start), 1);
}

/** The used share of a cost item's estimate. A job uses its items in turn, and each leaves room for another order. */
function usedAt(progress: number | null, turn: number, seed: number): number | null {
  if (progress === null) return null;
  const share = Math.min(Math.max((progress - turn * 0.7) / 0.3, 0), 1);
  return share * (0.6 + ((seed * 7) % 5) * 0.08);
}

function estimate(
  item: CostItem,
  size: number,
  used: number | null,
): Omit<ItemReference, 'projectId' | 'vivovOvevavItemNum'> {
  const wholePeriods = (quantity: number) => Math.round(quantity / (item.period || 1)) * (item.period || 1);
  const quantity = item.quantity === null ? null : Math.max(wholePeriods(item.quantity * size), item.period, 1);
  const ordered = used === null ? null : wholePeriods((quantity ?? 40) * used);
  const isLabour = ['L', 'W'].includes(item.lineType);
  const invoiced = isLabour ? 0 : Math.floor((ordered ?? 0) * 0.8); // the company's own people send no invoices
  return {
    itemReference: item.reference,
    itemLineType: item.lineType,
    description: item.description,
    unitOfMeasure: item.unit,
    costRate: item.rate,
    previousCost: ordered === null ? null : roundToPence(ordered * item.rate),
    estimatedTotalQuantity: quantity,
    previousQty: ordered,
    estimatedTotalCost: quantity === null ? null : roundToPence(quantity * item.rate),
    purchaseVatCode: item.vatCode,
    plantDuration: item.hire,
    plantDurationPeriod: item.period,
    purchaseInvoiceQty: invoiced,
    actualCostPriceTotal: roundToPence(invoiced * item.rate),
    purchaseDeliveryQty: Math.floor((ordered ?? 0) * 0.9),
    allowTimeSheetPostings: isLabour || item.trade === 'general',
    allowPurchaseOrderPostings: !isLabour,
  };
}

function codeOf<T>(codes: Record<string, T>, name: string): T {
  if (!(name in codes)) throw new Error(`"${name}" is none of ${Object.keys(codes).join(', ')}`);
  return codes[name]!;
}
