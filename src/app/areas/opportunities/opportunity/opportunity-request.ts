import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { withComparableTexts } from '../../../infrastructure/utils/back-office-texts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay, toUkTime } from '../../../infrastructure/utils/dates';
import { roundTo } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import { type Opportunity, opportunityTable } from '../../../services/reference/opportunity';

/** Columns that are not sent: local ones, and those that only the back office changes. */
const unsent = new Set(['uuid', 'companyUuid', 'serverId', 'functionType', 'quoteRef', 'contractRef', 'taskDocId']);

/** The request to save or delete an opportunity. Both need the whole record. */
export function updateRequest(company: Company, actionType: DiaryEntryAction, opportunity: Opportunity) {
  return { companyId: company.id, opportunity: payloadOf(actionType, opportunity) };
}

/** Whether the back office has saved the opportunity. Equal content is not enough, as it may not have changed. */
export function isSaved(sent: Opportunity, found: Opportunity): boolean {
  return found.rowVersion !== sent.rowVersion && contentOf(found) === contentOf(sent);
}

/** The opportunity in a form to compare: the back office assigns ids, reformats dates and texts, and rounds margins. */
export function comparable(opportunity: Opportunity): Opportunity {
  return withChanges(withDates(withComparableTexts(opportunity), localDay), {
    ...{ id: 0, rowVersion: 0, itemNumber: 0, noteNumber: 0 },
    estimatedMargin: roundTo(opportunity.estimatedMargin, 0),
  });
}

function contentOf(opportunity: Opportunity): string {
  return JSON.stringify(payloadOf(DiaryEntryAction.edit, comparable(opportunity)));
}

function payloadOf(actionType: DiaryEntryAction, opportunity: Opportunity) {
  const { id, estimatedRevenue, estimatedCosts } = opportunity;
  const record = opportunityTable.write(withDates(opportunity, toUkTime));
  const sent = Object.entries(record).filter(([column]) => !unsent.has(column));
  return {
    actionType,
    id,
    ...(Object.fromEntries(sent.map(([column, value]) => [column, value ?? ''])) as object),
    estimatedRevenue: estimatedRevenue ?? 0,
    estimatedCosts: estimatedCosts ?? 0,
  };
}

function withDates(opportunity: Opportunity, convert: (date: string | null) => string | null): Opportunity {
  const { returnDate, decisionDate, estimatedCloseDate, startDate, endDate } = opportunity;
  return withChanges(opportunity, {
    returnDate: convert(returnDate),
    decisionDate: convert(decisionDate),
    estimatedCloseDate: convert(estimatedCloseDate),
    startDate: convert(startDate),
    endDate: convert(endDate),
  });
}
