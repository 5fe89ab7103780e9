import { type Html, html } from '../../../infrastructure/utils/html';
import { lacksPayCode, rateValid } from './pay-rules';
import type { TimeSheetLine } from './time-sheet';
import type { LineFacts } from './time-sheet-line-rules';

export interface FieldProblem {
  before?: string;
  field: string;
  text: string;
  hint?: string;
}

/** What the user still has to fill in before the line can be taken over. */
export function findFieldProblems(line: TimeSheetLine, facts: LineFacts): FieldProblem[] {
  const text = 'is required';
  const problems: FieldProblem[] = [];
  if (!line.contractId) problems.push({ field: 'Contract', text });
  if (line.variationNumber === null) problems.push({ field: 'Variation', text });
  if (!line.itemReference) problems.push({ field: 'Item Reference', text });
  if (!qtyValid(line)) problems.push({ field: 'Quantity', text, hint: '(must be numeric)' });
  if (lacksPayCode(line, facts)) problems.push({ field: 'Pay Code', text });
  if (line.rate === null) problems.push({ field: 'Rate', text });
  return problems;
}

export function qtyValid({ hours }: TimeSheetLine): boolean {
  return (hours ?? 0) > 0;
}

/** Whom budgets are to hold back, and whom they only warn. */
export interface BudgetGuard {
  /** Somebody approves the sheet afterwards. */
  approvalsAvailable: boolean;
  showBudgetWarnings: boolean;
}

/** Why a complete line cannot be taken over all the same. */
export function findRefusal(
  line: TimeSheetLine,
  facts: LineFacts,
  { approvalsAvailable }: BudgetGuard,
): { title: string; text: Html | string } | undefined {
  const { company } = facts;
  if (!rateValid(line, facts))
    return {
      title: 'Line Not Valid',
      text: html`There is no <strong>Pay Code</strong> set for the selected Employee.`,
    };
  const title = "Something's not right...";
  const { isTooMuch, isTooDear } = findExcess(line, facts);
  if (isTooMuch && !company.actualQuantityMayExceedEstimate && !approvalsAvailable)
    return { title, text: 'Adding this line would mean the ordered quantity exceeds the original estimate.' };
  if (isTooDear && !company.actualCostsMayExceedEstimate && !approvalsAvailable)
    return { title, text: 'Adding this line would mean the cost exceeds the original estimate.' };
  return undefined;
}

/** The budgets of its cost item that the line breaks, where the company wants to know. */
export function findExcess(line: TimeSheetLine, { company }: LineFacts) {
  return {
    isTooMuch: company.warnIfExceedEstimatedQuantity && line._qtyExceedsEstimate,
    isTooDear: company.warnIfExceedEstimatedPrice && line._costExceedsEstimate,
  };
}
