import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay } from '../../../infrastructure/utils/dates';
import { roundTo } from '../../../infrastructure/utils/money';
import type { Company } from '../../../services/account/company';
import type { Opportunity } from '../../../services/reference/opportunity';

const yesOrNo = (flag: boolean) => (flag ? 1 : 2);

/** The request to save or delete an opportunity. Both need the whole record. */
export function updateRequest(company: Company, actionType: DiaryEntryAction, opportunity: Opportunity) {
  return { companyId: company.id, opportunity: payloadOf(actionType, opportunity) };
}

/** Whether the back office has saved the opportunity. Equal content is not enough, as it may not have changed. */
export function isSaved(sent: Opportunity, found: Opportunity): boolean {
  return found.rowVersion !== sent.rowVersion && contentOf(found) === contentOf(sent);
}

/** The content in a form to compare: the back office assigns ids, reformats dates and rounds margins. */
function contentOf(opportunity: Opportunity): string {
  const { estimatedMargin, returnDate, decisionDate, estimatedCloseDate, startDate, endDate } = opportunity;
  const content = withChanges(opportunity, {
    ...{ id: 0, rowVersion: 0, itemNumber: 0, noteNumber: 0 },
    estimatedMargin: roundTo(estimatedMargin, 0),
    returnDate: localDay(returnDate),
    decisionDate: localDay(decisionDate),
    estimatedCloseDate: localDay(estimatedCloseDate),
    startDate: localDay(startDate),
    endDate: localDay(endDate),
  });
  return JSON.stringify(payloadOf(DiaryEntryAction.edit, content));
}

function payloadOf(actionType: DiaryEntryAction, opportunity: Opportunity) {
  return {
    actionType,
    id: opportunity.id,
    rowVersion: opportunity.rowVersion,
    itemNumber: opportunity.itemNumber,
    oppNumber: opportunity.oppNumber,
    jobName: opportunity.jobName,
    address1: opportunity.address1,
    address2: opportunity.address2,
    address3: opportunity.address3,
    address4: opportunity.address4,
    address5: opportunity.address5,
    address6: opportunity.address6,
    useClientRef: yesOrNo(opportunity.useClientRef),
    clientRef: opportunity.clientRef,
    clientName: opportunity.clientName,
    clientAddress1: opportunity.clientAddress1,
    clientAddress2: opportunity.clientAddress2,
    clientAddress3: opportunity.clientAddress3,
    clientAddress4: opportunity.clientAddress4,
    clientAddress5: opportunity.clientAddress5,
    clientAddress6: opportunity.clientAddress6,
    clientContact: opportunity.clientContact,
    clientTelephone: opportunity.clientTelephone,
    returnDate: opportunity.returnDate ?? '',
    decisionDate: opportunity.decisionDate ?? '',
    estimatedCloseDate: opportunity.estimatedCloseDate ?? '',
    estimatedRevenue: opportunity.estimatedRevenue ?? 0,
    estimatedCosts: opportunity.estimatedCosts ?? 0,
    estimatedMargin: opportunity.estimatedMargin,
    assignedTo: opportunity.assignedTo,
    statusRef: opportunity.statusRef,
    stageRef: opportunity.stageRef,
    exclude: yesOrNo(opportunity.exclude),
    noteNumber: opportunity.noteNumber,
    quoteNumber: opportunity.quoteNumber,
    dupParentJobNumber: opportunity.dupParentJobNumber,
    dupParentId: opportunity.dupParentId,
    dupRootJobNumber: opportunity.dupRootJobNumber,
    dupRootId: opportunity.dupRootId,
    returnDone: yesOrNo(opportunity.returnDone),
    decisionDone: yesOrNo(opportunity.decisionDone),
    closeDone: yesOrNo(opportunity.closeDone),
    complete: yesOrNo(opportunity.complete),
    level: opportunity.level,
    startDate: opportunity.startDate ?? '',
    endDate: opportunity.endDate ?? '',
    methodRef: opportunity.methodRef,
    completionReasonRef: opportunity.completionReasonRef,
    notes: opportunity.notes,
  };
}
