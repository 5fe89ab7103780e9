import type { Opportunity, OpportunityLookups } from '../areas/opportunities.ts';
import type { Customer, Site } from '../areas/reference-lists.ts';
import { daysFromToday } from '../dates.ts';
import { toPence } from '../money.ts';
import { numberOrNone, rowsOf } from './rows.ts';

/** Days from today; the back office has two dates that stand for none. */
const day = (cell: string) => (cell === '' ? '1900-01-01' : daysFromToday(Number(cell)));

const columns = {
  oppNumber: Number,
  jobName: String,
  /** The reference of a customer, or the name of somebody new. */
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
  /** "excluded", "copy of 812", "tasks 8301", "quote q 1064 1042" or why it is complete, joined by commas. */
  more: String,
};

export function opportunitiesOf(table: string, customers: Customer[], sites: Site[]): Opportunity[] {
  const customerOf = new Map(customers.map(customer => [customer.accountReference, customer]));
  const siteOf = new Map(sites.map(site => [site.siteRef, site]));
  const opportunities = rowsOf(columns, table).map(({ client, site: siteRef, costs, margin, more, ...row }, i) => {
    const customer = customerOf.get(client);
    const site = siteOf.get(siteRef);
    const marks = new Map(more.split(', ').map(mark => [mark.split(' ')[0], mark.split(' ').slice(1)] as const));
    const [functionType = '', quoteRef = '', contractRef = ''] = marks.get('quote') ?? [];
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
      estimatedRevenue: costs === null ? null : toPence(costs * (1 + margin / 100)),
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
      startDate: quoteRef ? daysFromToday(60) : day(''),
      endDate: quoteRef ? daysFromToday(200) : '1899-12-30',
      completionReasonRef,
      ...{ functionType, quoteRef, contractRef },
      taskItemNumber: Number(marks.get('tasks')?.[0]) || '',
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

export const constructionOpportunities = `
  812 | Sports hall, phase 2          | ABBOTSMR | Abbotsmoor High    | PRICING | HOT  | SWHITMORE | 412000   | 12.5 | 6  | 20 | 45  | Telephone      | Wants prices for a sprung floor and for vinyl. | tasks 8301
  813 | Ashdown Primary classrooms    | ABBOTSMR | Ashdown Primary    | TENDER  | WARM | SWHITMORE | 268500.4 | 10   | -3 | 11 | 30  | Tender portal  | Sent with the drawings of March.               | quote q 1064
  814 | Bracken Rise Ph 3             | BRACKEN  | Bracken Rise Ph 2  | VISIT   | HOT  | DHEPWORTH | 1240000  | 9    | 14 | 40 | 75  | Recommendation |
  815 | Bracken Rise Ph 3, no garages | BRACKEN  | Bracken Rise Ph 2  | VISIT   | WARM | DHEPWORTH | 1105000  | 9    | 14 | 40 | 75  | Recommendation | For comparison only.                           | copy of 814, excluded
  816 | Wheatley Court lifts          | GREYSTON | Wheatley Court     | TENDER  | WARM | LOKAFOR   | 96400    | 15   | -9 | 2  | 21  | Tender portal  |                                                | quote q 1065
  817 | Farm road                     | ELLERBY  | Low Ings Farm      | FINAL   | HOT  | DHEPWORTH | 58200    | 14   | -20 | -2 | 5  | Telephone      | Only before the harvest.                       | quote q 1066
  818 | Surgery car park              | CALVERLY | Surgery extension  | ENQUIRY | COLD | LOKAFOR   |          | 0    |    |    |     | Telephone      | Dr Obi will call again.
  819 | Loft conversion               | Mrs P. Atkinson |             | ENQUIRY | WARM | LOKAFOR   | 0        | 0    | 3  |    |     | Board on site  | <b>Side entrance</b> only, mind the dog.
  820 | Village hall roof             | KELDFOLD | Reading Room       | PRICING | WARM | LOKAFOR   | 38750    | 18   | 4  | 35 | 60  | E-mail         |
  821 | Depot resurfacing             | MIDDLETN | Middleton depot    | TENDER  | COLD | DHEPWORTH | 72300    | 8    | -14 | 6 | 28  | E-mail         |
  822 | Vets' car park                | OAKWELL  | Oakwell Court      | PRICING | HOLD | SWHITMORE | 44100    | 12   |    |    | 90  | Recommendation | Waits for planning.
  823 | Parish rooms                  | TEMPLEGT | Templegate House   | VISIT   | WARM | LOKAFOR   | 61500    | 16   | 9  | 30 | 55  | E-mail         |
  824 | Care home wing                | WHARFBNK | Riverside Lodge    | FINAL   | HOT  | SWHITMORE | 786000   | 11   | -60 | -31 | -5 | Tender portal | Began as a lounge for eight.                   | complete WON, quote q 1052 1052
  825 | Climbing hall café            | HALLAMSH | Ridge Climbing Hall | FINAL  | COLD | SWHITMORE | 83000    | 14   | -75 | -40 | -20 | E-mail       |                                                | complete PRICE
  826 | Storage units                 | COLDCALL |                    | OLDLIST | COLD |           | 150000   | 10   |    |    |     |                | Its stage is no longer in use.`;

export const joineryOpportunities = `
  41 | Oak staircase           | NEWSOME  | Bishop's Terrace | PRICING | HOT  | CLAMB    | 8400  | 35 | 5  | 12 | 30 | Recommendation |
  42 | Sash windows, 6 cottages | GILLCOTE | Gillcote cottages | TENDER | WARM | JROEBUCK | 31200 | 28 | -4 | 10 | 40 | Telephone     | | quote q 326
  43 | Bakery counter          | BLUEDOOR | Blue Door shop   | VISIT   | WARM | CLAMB    | 5600  | 30 | 8  |    |    | E-mail         |`;

/** 5,000 of them, 2,000 at one stage. */
export function manyOpportunities(customers: Customer[], sites: Site[]): string {
  const stages = ['PRICING', 'PRICING', 'ENQUIRY', 'VISIT', 'TENDER'];
  const work = ['Extension', 'New roof', 'Car park', 'Offices', 'Drainage', 'Refurbishment', 'Yard'];
  return Array.from({ length: 5000 }, (_, i) => {
    const site = sites[(i * 7) % sites.length]!;
    const customer = customers.find(({ accountReference }) => accountReference === site.accountReference)!;
    const dates = `${(i % 60) - 10} | ${(i % 60) + 20} | ${(i % 60) + 50}`;
    return `${1001 + i} | ${work[i % 7]} | ${customer.accountReference} | ${site.siteRef} | ${stages[i % 5]} | WARM | E${1000 + (i % 40)} | ${5000 + i * 13} | ${8 + (i % 9)} | ${dates} | E-mail | Asked for by ${customer.name}.`;
  }).join('\n');
}
