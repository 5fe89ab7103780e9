import { withChanges } from '../../../infrastructure/utils/changes';
import type { Contract } from '../../../services/reference/contract';
import type { Employee } from '../../../services/reference/employee';
import { fixedRateOf, hasPayCodes, lacksPayCode, payCodeOf, showPayCodes, usualPayCodeFor } from './pay-rules';
import type { PaymentType, TimeSheetLine } from './time-sheet';
import { calculateLineTotal, type LineFacts, recalculate } from './time-sheet-line-rules';

/* Functions that change one value of a line and update those that depend on it. */

export function withFields(line: TimeSheetLine, fields: Partial<TimeSheetLine>, facts: LineFacts): TimeSheetLine {
  return recalculate(withChanges(line, fields), facts);
}

export function withPayCode(line: TimeSheetLine, payCode: number, facts: LineFacts): TimeSheetLine {
  const chosen = withChanges(line, { payCode });
  return withFields(chosen, { rate: payCodeOf(chosen, facts.employee)?.rate ?? null }, facts);
}

/**
 * The number of a pay code can stand for both a payment and a deduction, at different rates. If the new type has none
 * with this number, the user must choose another; users who can't choose get the usual one. A typed amount stays.
 */
export function withPayType(line: TimeSheetLine, paymentType: PaymentType, facts: LineFacts): TimeSheetLine {
  const changed = withChanges(line, { paymentType });
  if (hasAutomaticPayCode(facts)) return withUsualPay(withChanges(changed, { payCode: null }), facts);
  const payCode = payCodeOf(changed, facts.employee);
  const isRateFixed = [line, changed].some(named => fixedRateOf(named, facts.employee) !== undefined);
  return payCode && isRateFixed ? withPayCode(changed, payCode.payCode, facts) : recalculate(changed, facts);
}

export function withItem(line: TimeSheetLine, itemReference: string, facts: LineFacts): TimeSheetLine {
  const item = facts.offeredItems.find(offered => offered.itemReference === itemReference);
  const chosen = withChanges(line, {
    itemReference,
    ...(item && {
      lineType: facts.employee?.defaultLineType.trim() || item.itemLineType,
      description: item.description,
      units: item.unitOfMeasure,
    }),
  });
  return atUsualRate(chosen, facts);
}

/** `facts` are those of the new variation, if there is one. */
export function withContract(
  line: TimeSheetLine,
  contract: Contract,
  variationNumber: number | null,
  facts: LineFacts,
): TimeSheetLine {
  const { uuid: contractId, contractNumber, contractType, siteReference } = contract;
  const moved = withChanges(line, { contractId, contractNumber, contractType, siteReference });
  const placed = withVariation(moved, variationNumber, facts);
  return placed.itemReference ? placed : withUsualItem(placed, facts);
}

/** Cost items belong to a variation, so the old one is removed. If the new variation has only one, it is chosen. */
export function withVariation(line: TimeSheetLine, variationNumber: number | null, facts: LineFacts): TimeSheetLine {
  const moved = withChanges(line, { variationNumber, itemReference: null, description: '', units: '' });
  const [only, another] = facts.offeredItems;
  if (only && !another) return withItem(moved, only.itemReference, facts);
  return atUsualRate(moved, facts);
}

/** Changes the employee, and with it the pay code and rate. */
export function withEmployee(line: TimeSheetLine, employeeId: string, facts: LineFacts): TimeSheetLine {
  const moved = withChanges(line, { employeeId, payCode: null, rate: null });
  return withUsualPay(isPaidByItem(facts.employee) ? withUsualItem(moved, facts) : moved, facts);
}

/**
 * Assigns a finished line to another employee, at their rate. Its pay code and a typed amount stay, even if the employee
 * lacks the code: nothing is lost when a sheet passes to the wrong employee and back.
 */
export function reassigned(line: TimeSheetLine, employee: Employee, items: LineFacts['itemReferences']): TimeSheetLine {
  const moved = withChanges(line, { employeeId: employee.uuid });
  const paid = withChanges(moved, { rate: rateFor(moved, { employee, offeredItems: items }) });
  return withChanges(paid, { total: calculateLineTotal(paid) });
}

/** Updates a line after a download. It takes the new rate, unless the user has changed the old one. */
export function refreshed(line: TimeSheetLine, before: LineFacts, facts: LineFacts): TimeSheetLine {
  return line.rate === rateFor(line, before) ? atUsualRate(line, facts) : recalculate(line, facts);
}

/** Prepares a line for the editor: fills in the defaults of a new line, or what a stored one lacks. */
export function opened(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const [only, another] = facts.offeredItems;
  const isPlaced = !only || !!another || only.itemReference === line.itemReference;
  const placed = isPlaced ? line : withItem(line, only.itemReference, facts);
  if (placed._isNew) return withUsualPay(withDefaults(placed, facts), facts);
  if (hasPayCodes(facts.employee) && placed.payCode && placed.rate === null)
    return withPayCode(placed, placed.payCode, facts);
  return lacksPay(placed, facts) ? withUsualPay(placed, facts) : recalculate(placed, facts);
}

function withDefaults(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const { employee } = facts;
  const placed = !line.itemReference && isPaidByItem(employee) ? withUsualItem(line, facts) : line;
  return withChanges(placed, {
    lineType: employee?.defaultLineType.trim() || placed.lineType,
    rate: employee && hasPayCodes(employee) ? employee.defaultCostRate : placed.rate,
  });
}

/** Whether to fill in the usual pay. Users who can choose pay codes have to replace a wrong one themselves. */
function lacksPay(line: TimeSheetLine, facts: LineFacts): boolean {
  const mustChoose = !!line.payCode && showPayCodes(facts);
  return line.rate === null || (lacksPayCode(line, facts) && !mustChoose);
}

/** Whether the app sets the pay code, and the user neither sees nor chooses it. */
function hasAutomaticPayCode(facts: LineFacts): boolean {
  return hasPayCodes(facts.employee) && !showPayCodes(facts);
}

/** Sets the employee's usual pay code or, without pay codes, the employee's own rate or that of the cost item. */
function withUsualPay(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const { employee } = facts;
  if (hasPayCodes(employee)) {
    const usual = usualPayCodeFor(line.paymentType, employee);
    return usual ? withPayCode(line, usual.payCode, facts) : recalculate(line, facts);
  }
  return atUsualRate(withChanges(line, { payCode: null }), facts);
}

/** Chooses the employee's usual cost item if it is offered, or if no items have been downloaded yet. */
function withUsualItem(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const itemReference = facts.employee?.defaultItemReference;
  if (!itemReference || line.variationNumber === null) return line;
  const isOffered = facts.offeredItems.some(offered => offered.itemReference === itemReference);
  return isOffered || !facts.itemReferences.length ? withItem(line, itemReference, facts) : line;
}

/** The employee has neither pay codes nor a rate, so the cost item determines the pay. */
function isPaidByItem(employee: Employee | null): boolean {
  return !!employee && !hasPayCodes(employee) && !employee.defaultCostRate;
}

function atUsualRate(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  return withFields(line, { rate: rateFor(line, facts) }, facts);
}

/** The rate of the pay code or, without one, that of the employee or of the cost item. A typed amount stays. */
function rateFor(
  line: TimeSheetLine,
  { employee, offeredItems }: Pick<LineFacts, 'employee' | 'offeredItems'>,
): number | null {
  if (line.payCode) return fixedRateOf(line, employee) ?? line.rate;
  const item = offeredItems.find(({ itemReference }) => itemReference === line.itemReference);
  return ownRateOf(employee) ?? item?.costRate ?? (line.itemReference ? line.rate : null);
}

/** 0 is none. */
function ownRateOf(employee: Employee | null): number | undefined {
  return employee?.defaultCostRate === 0 ? undefined : employee?.defaultCostRate;
}
