import { requiredError, type Problem } from '../../../components/mlo-problem-bar/problem';
import { type Html, html } from '../../../infrastructure/utils/html';
import { excessColours, findExcess } from '../../../services/reference/estimates';
import { lacksPayCode, rateValid } from './pay-rules';
import type { TimeSheetLine } from './time-sheet';
import type { LineFacts } from './time-sheet-line-rules';

/** Required fields that are missing or wrong. */
export function findFieldProblems(line: TimeSheetLine, facts: LineFacts): Problem[] {
  const problems: Problem[] = [];
  if (!line.contractId) problems.push(requiredError('Contract'));
  if (line.variationNumber === null) problems.push(requiredError('Variation'));
  if (!line.itemReference) problems.push(requiredError('Item Reference'));
  if (!qtyValid(line))
    problems.push({
      text: html`<strong>Quantity</strong> is required <small>(must be numeric)</small>`,
      color: 'danger',
    });
  if (lacksPayCode(line, facts)) problems.push(requiredError('Pay Code'));
  else if (line.rate === null) problems.push(requiredError('Rate')); // a pay code usually brings its rate
  // If this is the only problem, it is shown when the user taps "Done".
  if (problems.length && !rateValid(line, facts))
    problems.push({ text: html`No <strong>Pay Code</strong> available for selected Employee`, color: 'danger' });
  return problems;
}

export function qtyValid({ hours }: TimeSheetLine): boolean {
  return (hours ?? 0) > 0;
}

/** What decides whether an exceeded budget blocks a line or causes a warning. */
export interface BudgetGuard {
  /** Somebody approves the sheet afterwards. */
  approvalsAvailable: boolean;
  showBudgetWarnings: boolean;
}

/** The error that keeps a complete line out of the sheet, if any. */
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
  const { isTooMuch, isTooDear } = findExcess(line, company);
  if (isTooMuch && !company.actualQuantityMayExceedEstimate && !approvalsAvailable)
    return { title, text: 'Adding this line would mean the ordered quantity exceeds the original estimate.' };
  if (isTooDear && !company.actualCostsMayExceedEstimate && !approvalsAvailable)
    return { title, text: 'Adding this line would mean the cost exceeds the original estimate.' };
  return undefined;
}

export function getQtyClass(line: TimeSheetLine, { company }: LineFacts, guard: BudgetGuard) {
  return excessColours(line, company, checksEstimates(guard)).quantity;
}

export function getCostClass(line: TimeSheetLine, { company }: LineFacts, guard: BudgetGuard) {
  return excessColours(line, company, checksEstimates(guard)).cost;
}

export function checksEstimates({ showBudgetWarnings, approvalsAvailable }: BudgetGuard): boolean {
  return showBudgetWarnings && !approvalsAvailable;
}
