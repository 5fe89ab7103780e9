import type { Opportunity, OpportunityLookups } from '../areas/opportunities.ts';
import type { Customer, Site } from '../areas/reference-lists.ts';
import { daysFromToday } from '../dates.ts';
import { roundToPence } from '../money.ts';
import { numberOrNone, rowsOf } from './rows.ts';
import type { TaskListOwner } from './task-lists.ts';

/** Converts days from today to a date. An empty cell becomes 1 January 1900, which stands for none. */
const day = (cell: string) => (cell === '' ? '1900-01-01' : daysFromToday(Number(cell)));

const columns = {
  oppNumber: Number,
  jobName: String,
  client: String,
  site: String,
  stageRef: String,
  statusRef: String,
  assignedTo: String,
  costs: numberOrNone,
  margin: Number,
  returnDate: day,
  decisionDate: day,
  estimatedCloseDate: day,
  methodRef: String,
  notes: String,
  more: String,
};

export function opportunitiesFor(table: string, customers: Customer[], sites: Site[]): Opportunity[] {
  const customerOf = new Map(customers.map(customer => [customer.accountReference, customer]));
  const siteOf = new Map(sites.map(site => [site.siteRef, site]));
  const opportunities = rowsOf(columns, table).map(({ client, site: siteRef, costs, margin, more, ...row }, i) => {
    const customer = customerOf.get(client);
    const site = siteOf.get(siteRef);
    const marks = new Map(more.split(', ').map(mark => [mark.split(' ')[0], mark.split(' ').slice(1)] as const));
    const [functionType = '', quoteRef = '', contractRef = ''] = marks.get('quote') ?? [];
    const isPlanned = marks.has('quote') || marks.has('tasks');
    const completionReasonRef = marks.get('complete')?.[0] ?? '';
    return {
      id: 601 + i,
      rowVersion: 1 + (i % 4),
      itemNumber: 5601 + i,
      ...row,
      oppNumber: String(row.oppNumber).padStart(10, '0'),
      address1: siteRef,
      address2: site?.address1 ?? '',
      address3: site?.address2 ?? '',
      address4: site?.addressTown ?? '',
      address5: site?.addressCounty ?? '',
      address6: site?.postCode ?? '',
      useClientRef: customer ? 1 : 2,
      clientRef: customer ? client : '',
      clientName: customer?.name ?? client,
      clientAddress1: customer?.addressLine1 ?? '',
      clientAddress2: customer?.addressLine2 ?? '',
      clientAddress3: customer?.town ?? '',
      clientAddress4: customer?.county ?? '',
      clientAddress5: '',
      clientAddress6: customer?.postCode ?? '',
      clientContact: customer?.contactName ?? '',
      clientTelephone: customer?.telephone ?? '',
      estimatedRevenue: costs === null ? null : roundToPence(costs * (1 + margin / 100)),
      estimatedCosts: costs ?? 0,
      estimatedMargin: margin,
      exclude: marks.has('excluded') ? 1 : 2,
      noteNumber: row.notes ? 9601 + i : 0,
      quoteNumber: Number(quoteRef),
      ...{ dupParentJobNumber: '', dupParentId: 0, dupRootJobNumber: '', dupRootId: 0 },
      returnDone: completionReasonRef ? 1 : 2,
      decisionDone: completionReasonRef ? 1 : 2,
      closeDone: 2,
      complete: completionReasonRef ? 1 : 2,
      level: 0,
      startDate: isPlanned ? daysFromToday(60) : day(''),
      endDate: isPlanned ? daysFromToday(200) : '1899-12-30',
      completionReasonRef,
      ...{ functionType, quoteRef, contractRef },
      taskItemNumber: Number(marks.get('tasks')?.[0]) || null,
      copyOf: marks.get('copy')?.[1],
    } satisfies Opportunity & { copyOf: string | undefined };
  });
  return opportunities.map(({ copyOf, ...opportunity }) => {
    const original = opportunities.find(({ oppNumber }) => copyOf && Number(oppNumber) === Number(copyOf));
    if (!original) return opportunity;
    const { id, oppNumber } = original;
    return {
      ...opportunity,
      dupParentId: id,
      dupParentJobNumber: oppNumber,
      dupRootId: id,
      dupRootJobNumber: oppNumber,
    };
  });
}

export function taskListOwnerOf(opportunity: Opportunity): TaskListOwner {
  const { taskItemNumber, assignedTo, startDate, endDate, oppNumber, jobName, ...address } = opportunity;
  return {
    taskItemNumber,
    assignedTo,
    projectStartDate: startDate,
    projectEndDate: endDate,
    address1: address.address2,
    address2: address.address3,
    addressTown: address.address4,
    addressCounty: address.address5,
    postCode: address.address6,
    variations: [],
    name: `${Number(oppNumber)} ${jobName}`,
  };
}

/** The same for all companies. */
export function opportunityLookups(): OpportunityLookups {
  const numbered = (table: string) =>
    rowsOf({ ref: String, description: String }, table).map((row, i) => ({ id: 11 + i, rowVersion: 1, ...row }));
  return {
    stages: numbered(`
      ENQUIRY | First enquiry
      VISIT   | Site visit
      PRICING | Being priced
      TENDER  | Tender sent
      FINAL   | Final talks`),
    statuses: numbered(`
      HOT  | Likely
      WARM | Possible
      COLD | Unlikely
      HOLD |`).map(status => ({ ...status, assignedTo: '' })),
    completionReasons: numbered(`
      WON       | Became a contract
      PRICE     | Lost on price
      TIME      | Could not start in time
      WITHDRAWN | Client withdrew`).map(({ ref, description }) => ({ ref, description })),
    methods: ['Telephone', 'E-mail', 'Tender portal', 'Recommendation', 'Board on site'].map((description, i) => ({
      id: 31 + i,
      description,
    })),
  };
}
