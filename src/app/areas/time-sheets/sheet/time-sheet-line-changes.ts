import { withChanges } from '../../../infrastructure/utils/changes';
import type { Contract } from '../../../services/reference/contract';
import type { Employee, PayCode } from '../../../services/reference/employee';
import { hasPayCodes, lacksPayCode, payCodeOf, payCodesFor, showPayCodes } from './pay-rules';
import type { PaymentType, TimeSheetLine } from './time-sheet';
import { calculateLineTotal, type LineFacts, recalculate } from './time-sheet-line-rules';

/*
 * Functions that change one value of a line and update those that depend on it.
 *
 * The usual pay depends on what the employee has:
 *
 * | Employee has | Usual pay code                   | Usual rate                                        |
 * | ------------ | -------------------------------- | ------------------------------------------------- |
 * | pay codes    | the default one, or the only one | that of the pay code; users type that of expenses |
 * | an own rate  | none                             | the employee's                                    |
 * | neither      | none                             | that of the cost item                             |
 *
 * Changes affect the pay as follows:
 *
 * | Change                        | Pay code                              | Rate                                  |
 * | ----------------------------- | ------------------------------------- | ------------------------------------- |
 * | new line, other employee      | usual                                 | usual                                 |
 * | stored line opened            | usual if missing                      | usual if rate or pay code is missing  |
 * | payment or deduction          | stays; usual if users can't choose it | that of the pay code, if there is one |
 * | contract, variation or item   | stays                                 | usual                                 |
 * | employee of the whole sheet   | stays                                 | usual                                 |
 * | employees or items downloaded | stays                                 | usual, unless the user has changed it |
 */

export function withFields(line: TimeSheetLine, fields: Partial<TimeSheetLine>, facts: LineFacts): TimeSheetLine {
  return recalculate(withChanges(line, fields), facts);
}

export function withPayCode(line: TimeSheetLine, payCode: number, facts: LineFacts): TimeSheetLine {
  const chosen = withChanges(line, { payCode });
  return withFields(chosen, { rate: payCodeOf(chosen, facts.employee)?.rate ?? null }, facts);
}

/**
 * The number of a pay code can stand for both a payment and a deduction, at different rates. If the new type has none
 * with this number, the user must choose another. An amount that the user has typed stays.
 */
export function withPayType(line: TimeSheetLine, paymentType: PaymentType, facts: LineFacts): TimeSheetLine {
  const { company, employee } = facts;
  const changed = withChanges(line, { paymentType });
  if (company.timeSheetsAlwaysUseDefaultRates && hasPayCodes(employee))
    return withUsualPay(withChanges(changed, { payCode: null }), facts);
  const [oldCode, newCode] = [payCodeOf(line, employee), payCodeOf(changed, employee)];
  const isTypedAmount = !oldCode?.fixedRate && !newCode?.fixedRate;
  return newCode && !isTypedAmount ? withPayCode(changed, newCode.payCode, facts) : recalculate(changed, facts);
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

export function withEmployee(line: TimeSheetLine, employeeId: string, facts: LineFacts): TimeSheetLine {
  const moved = withChanges(line, { employeeId, payCode: null, rate: null });
  return withUsualPay(isPaidByItem(facts.employee) ? withUsualItem(moved, facts) : moved, facts);
}

/**
 * Assigns a finished line to another employee, at their rate. Its pay code and a typed amount stay, even if the
 * employee lacks the code: nothing is lost when a sheet passes to the wrong employee and back.
 */
export function reassigned(line: TimeSheetLine, employee: Employee, items: LineFacts['itemReferences']): TimeSheetLine {
  const moved = withChanges(line, { employeeId: employee.uuid });
  const paid = withChanges(moved, { rate: usualRateFor(moved, { employee, offeredItems: items }) });
  return withChanges(paid, { total: calculateLineTotal(paid) });
}

/** Updates a line after a download. Its old rate was filled in from the facts `before`, unless the user has typed it. */
export function refreshed(line: TimeSheetLine, before: LineFacts, facts: LineFacts): TimeSheetLine {
  const payCode = payCodeOf(line, before.employee);
  const oldRate = payCode ? payCode.rate : usualRateFor(withChanges(line, { rate: null }), before);
  const isTyped = line.rate !== null && line.rate !== oldRate;
  return isTyped ? recalculate(line, facts) : atUsualRate(line, facts);
}

/** Prepares a line for the editor: fills in the defaults of a new line, or what a stored one lacks. */
export function opened(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const [only, another] = facts.offeredItems;
  const mustSwitch = only && !another && only.itemReference !== line.itemReference; // no other item can be chosen
  const placed = mustSwitch ? withItem(line, only.itemReference, facts) : line;
  if (placed._isNew) return withUsualPay(withDefaults(placed, facts), facts);
  const lacksCode = lacksPayCode(placed, facts);
  const isLeftToUser = lacksCode && !!placed.payCode && showPayCodes(facts); // the user has to replace a wrong code
  const lacksPay = lacksCode || placed.rate === null;
  return lacksPay && !isLeftToUser ? withUsualPay(placed, facts) : recalculate(placed, facts);
}

function withDefaults(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const { employee } = facts;
  const placed = !line.itemReference && isPaidByItem(employee) ? withUsualItem(line, facts) : line;
  return withChanges(placed, {
    lineType: employee?.defaultLineType.trim() || placed.lineType,
    rate: employee && hasPayCodes(employee) ? employee.defaultCostRate : placed.rate, // until a pay code is chosen
  });
}

/** Sets the usual pay code, unless the line already has one of its employee's, and the usual rate. */
function withUsualPay(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  const { employee } = facts;
  if (!hasPayCodes(employee)) return atUsualRate(withChanges(line, { payCode: null }), facts);
  const payCode = payCodeOf(line, employee) ?? usualPayCodeFor(line, employee);
  return payCode ? withPayCode(line, payCode.payCode, facts) : recalculate(line, facts);
}

function usualPayCodeFor({ paymentType }: TimeSheetLine, employee: Employee | null): PayCode | undefined {
  const payCodes = payCodesFor(paymentType, employee);
  const [only, another] = payCodes;
  return payCodes.find(({ payCode }) => payCode === employee?.defaultPayCode) ?? (another ? undefined : only);
}

function atUsualRate(line: TimeSheetLine, facts: LineFacts): TimeSheetLine {
  return withFields(line, { rate: usualRateFor(line, facts) }, facts);
}

function usualRateFor(
  line: TimeSheetLine,
  { employee, offeredItems }: Pick<LineFacts, 'employee' | 'offeredItems'>,
): number | null {
  if (line.payCode) return payCodeOf(line, employee)?.fixedRate ?? line.rate; // a typed amount stays
  if (employee?.defaultCostRate) return employee.defaultCostRate;
  const item = offeredItems.find(({ itemReference }) => itemReference === line.itemReference);
  return item?.costRate ?? (line.itemReference ? line.rate : null);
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
  return !hasPayCodes(employee) && !employee?.defaultCostRate;
}
