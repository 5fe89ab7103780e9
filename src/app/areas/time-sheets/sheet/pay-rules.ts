import { TimeSheetCanAmendRateValue } from '../../../infrastructure/enums/company-parameters';
import type { Company } from '../../../services/account/company';
import type { Employee, PayCode } from '../../../services/reference/employee';
import { PaymentType, type TimeSheet, type TimeSheetLine } from './time-sheet';
import type { LineFacts } from './time-sheet-line-rules';

type PayFacts = Pick<LineFacts, 'company' | 'employee'>;

export function hasPayCodes(employee: Employee | null | undefined): boolean {
  return !!employee?.paymentsAndDeductions.length;
}

/** The employee's codes for payments, or for deductions: the same code can exist in both. */
export function payCodesFor(paymentType: PaymentType, employee: Employee | null): PayCode[] {
  const isDeduction = paymentType === PaymentType.deduction;
  return employee?.paymentsAndDeductions.filter(({ deduction }) => deduction === isDeduction) ?? [];
}

/** The pay code that a line names, if the employee has it. */
export function payCodeOf({ payCode, paymentType }: TimeSheetLine, employee: Employee | null): PayCode | undefined {
  return payCode ? payCodesFor(paymentType, employee).find(known => known.payCode === payCode) : undefined;
}

/** Where the company always uses the default rates there is nothing to choose. */
export function showPayCodes({ company, employee }: LineFacts): boolean {
  return !company.timeSheetsAlwaysUseDefaultRates && hasPayCodes(employee);
}

/** Whether the line names a pay code that the employee doesn't have, or none although the employee has some. */
export function lacksPayCode(line: TimeSheetLine, { employee }: PayFacts): boolean {
  return !!employee && (!!line.payCode || hasPayCodes(employee)) && !payCodeOf(line, employee);
}

/**
 * Whether the user may see and change the rate of a line, and with it the total. An unknown employee counts as on the
 * payroll.
 */
export function canAmendRate(line: TimeSheetLine, { company, employee }: PayFacts): boolean {
  if (payCodeOf(line, employee)?.fixedRate === null) return true;
  return mayShowRates(company, !employee || hasPayCodes(employee));
}

/** Whether the rates and totals of a whole sheet may be shown. Unknown employees count as not on the payroll. */
export function showRates({ lines }: TimeSheet, company: Company, employees: readonly Employee[]): boolean {
  const workers = new Set(lines.map(({ employeeId }) => employeeId));
  const isOnPayRoll = employees.some(employee => workers.has(employee.uuid) && hasPayCodes(employee));
  return mayShowRates(company, isOnPayRoll);
}

function mayShowRates({ timeSheetsCanAmendRate }: Company, isOnPayRoll: boolean): boolean {
  if (timeSheetsCanAmendRate === TimeSheetCanAmendRateValue.exceptPayRoll) return !isOnPayRoll;
  return timeSheetsCanAmendRate === TimeSheetCanAmendRateValue.yes;
}

/** If the company always uses default rates, the employee needs a pay code for the line. */
export function rateValid(line: TimeSheetLine, { company, employee }: PayFacts): boolean {
  return !company.timeSheetsAlwaysUseDefaultRates || !!payCodeOf(line, employee);
}
