import { DiaryEntryAction } from '../../src/app/infrastructure/enums/diary.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { type BodyOf, number, objectOf, oneOf, text } from '../body.ts';
import type { Books } from '../books.ts';
import { type Area, lostNumbers, message, Refusal } from '../message.ts';

/** The back office uses 1 for yes and 2 for no. */
const yesOrNo = oneOf({ yes: 1, no: 2 });
const lines = { 1: text, 2: text, 3: text, 4: text, 5: text, 6: text };
const addressFields = <const N extends string>(name: N) =>
  Object.fromEntries(Object.entries(lines).map(([line, kind]) => [name + line, kind])) as Record<
    `${N}${keyof typeof lines}`,
    typeof text
  >;

const opportunityFields = {
  id: number,
  rowVersion: number,
  itemNumber: number,
  oppNumber: text,
  jobName: text,
  ...addressFields('address'),
  useClientRef: yesOrNo,
  clientRef: text,
  clientName: text,
  ...addressFields('clientAddress'),
  clientContact: text,
  clientTelephone: text,
  returnDate: text,
  decisionDate: text,
  estimatedCloseDate: text,
  estimatedRevenue: number,
  estimatedCosts: number,
  estimatedMargin: number,
  assignedTo: text,
  statusRef: text,
  stageRef: text,
  exclude: yesOrNo,
  noteNumber: number,
  quoteNumber: number,
  dupParentJobNumber: text,
  dupParentId: number,
  dupRootJobNumber: text,
  dupRootId: number,
  returnDone: yesOrNo,
  decisionDone: yesOrNo,
  closeDone: yesOrNo,
  complete: yesOrNo,
  level: number,
  startDate: text,
  endDate: text,
  methodRef: text,
  completionReasonRef: text,
  notes: text,
};

type SubmittedOpportunity = BodyOf<typeof opportunityFields>;

export interface Opportunity extends Omit<SubmittedOpportunity, 'estimatedRevenue'> {
  estimatedRevenue: number | null;
  functionType: string;
  quoteRef: string;
  contractRef: string;
  /** Its task list, if it has one. */
  taskItemNumber: number | null;
}

/** The options of an opportunity's select fields. */
export interface OpportunityLookups {
  stages: { id: number; rowVersion: number; ref: string; description: string }[];
  statuses: { id: number; rowVersion: number; ref: string; description: string; assignedTo: string }[];
  completionReasons: { ref: string; description: string }[];
  methods: { id: number; description: string }[];
}

export const opportunitiesArea: Area = {
  [Endpoint.getOpportunities]: message({ companyId: number }, ({ body, device, office }) => ({
    opportunities: office.booksFor(device.user, body.companyId).opportunities,
  })),

  [Endpoint.getOpportunitiesPrerequisites]: message(
    { companyId: number },
    ({ body, device, office }) => office.booksFor(device.user, body.companyId).opportunityLookups,
  ),

  [Endpoint.updateOpportunity]: message(
    {
      companyId: number,
      opportunity: objectOf({
        actionType: oneOf({ edit: DiaryEntryAction.edit, delete: DiaryEntryAction.delete }),
        ...opportunityFields,
      }),
    },
    ({ body, device, office }) => {
      const books = office.booksFor(device.user, body.companyId);
      const { actionType, ...submitted } = body.opportunity;
      const former = formerOf(submitted, books);
      if (actionType === DiaryEntryAction.delete) {
        books.opportunities = books.opportunities.filter(opportunity => opportunity !== former);
        return { entryId: submitted.id, entryRowVersion: submitted.rowVersion };
      }
      const { id, rowVersion } = accept(submitted, former, books);
      return { entryId: id, entryRowVersion: rowVersion };
    },
    ({ body: { companyId, opportunity }, office }) => {
      const stored = office.booksOf(companyId).opportunities.find(({ id }) => id === opportunity.id);
      return lostNumbers(opportunity, stored, 'itemNumber', 'noteNumber');
    },
  ),

  [Endpoint.getNextOpportunityNumber]: message({ companyId: number }, ({ body, device, office }) => {
    const books = office.booksFor(device.user, body.companyId);
    do books.lastOpportunityNumber++;
    while (opportunityWith(String(books.lastOpportunityNumber), books));
    return { nextNumber: books.lastOpportunityNumber };
  }),

  /** Only the last number can be released. The next opportunity then gets it. */
  [Endpoint.releaseOpportunityNumber]: message(
    { companyId: number, opNumber: text },
    ({ body: { companyId, opNumber }, device, office }) => {
      const books = office.booksFor(device.user, companyId);
      const rolledBack = Number(opNumber) === books.lastOpportunityNumber && !opportunityWith(opNumber, books);
      if (rolledBack) books.lastOpportunityNumber--;
      return { rolledBack, statusMessage: '' };
    },
  ),
};

/** The stored opportunity, or undefined for a new one. Refuses changes that are based on an outdated version. */
function formerOf({ id, rowVersion, oppNumber }: SubmittedOpportunity, books: Books): Opportunity | undefined {
  const former = books.opportunities.find(opportunity => opportunity.id === id);
  if (id && !former) throw new Refusal(`Opportunity ${oppNumber} no longer exists`);
  if (former && former.rowVersion !== rowVersion)
    throw new Refusal(`Opportunity ${oppNumber} has been changed by another user`);
  return former;
}

function accept(submitted: SubmittedOpportunity, former: Opportunity | undefined, books: Books): Opportunity {
  if (!submitted.oppNumber) throw new Refusal('The Opportunity has no number');
  const namesake = opportunityWith(submitted.oppNumber, books);
  if (namesake && namesake !== former) throw new Refusal(`Opportunity ${submitted.oppNumber} already exists`);

  const { functionType = '', quoteRef = '', contractRef = '', taskItemNumber = null } = former ?? {};
  const id = former?.id ?? ++books.lastOpportunityId;
  const opportunity: Opportunity = {
    ...submitted,
    ...{ functionType, quoteRef, contractRef, taskItemNumber },
    id,
    itemNumber: former?.itemNumber ?? id + 5000,
    noteNumber: submitted.noteNumber || (submitted.notes ? id + 9000 : 0),
    rowVersion: submitted.rowVersion + 1,
    returnDate: dayOf(submitted.returnDate),
    decisionDate: dayOf(submitted.decisionDate),
    estimatedCloseDate: dayOf(submitted.estimatedCloseDate),
    startDate: dayOf(submitted.startDate),
    endDate: dayOf(submitted.endDate),
  };
  if (former) Object.assign(former, opportunity);
  else books.opportunities.push(opportunity);
  return opportunity;
}

function opportunityWith(oppNumber: string, { opportunities }: Books): Opportunity | undefined {
  return opportunities.find(opportunity => Number(opportunity.oppNumber) === Number(oppNumber));
}

/** The app sends a picked day as midnight in the UK, in UTC: 1 July is "2026-06-30T23:00:00.000Z". */
function dayOf(date: string): string {
  if (!date) return '1899-12-30';
  return date.length === 10 ? date : new Date(date).toLocaleDateString('sv', { timeZone: 'Europe/London' });
}
