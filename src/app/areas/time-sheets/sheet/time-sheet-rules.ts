import { type Html, html } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Company } from '../../../services/account/company';
import type { Employee } from '../../../services/reference/employee';
import { lacksPayCode, rateValid } from './pay-rules';
import type { TimeSheet, TimeSheetLine } from './time-sheet';

/** Why the sheet can't be saved, if so. `isClashing`: another unsent sheet has the same employee and week. */
export function findObstacle(
  sheet: TimeSheet,
  company: Company,
  employees: readonly Employee[],
  isClashing: boolean,
): Html | string | undefined {
  if (stringIsNullOrEmpty(sheet.description)) return requiredError('Time Sheet Reference');
  if (company.internalRefRequired && stringIsNullOrEmpty(sheet.internalReference))
    return requiredError('Internal Reference');
  if (!sheet.date) return requiredError('Date');
  if (isClashing) return `There is already a Time Sheet in the Outbox for this employee, Week ${sheet.weekNumber}.`;
  if (!sheet.lines.length) return 'This Time Sheet has no Lines.';
  if (findInvalidLines(sheet, company, employees).length) return "One or more of this Time Sheet's Lines is not valid.";
  return undefined;
}

/** The lines that are incomplete, or whose employee lacks the pay code. */
export function findInvalidLines(
  { lines }: TimeSheet,
  company: Company,
  employees: readonly Employee[],
): TimeSheetLine[] {
  const workers = new Map(employees.map(employee => [employee.uuid, employee]));
  return lines.filter(line => {
    const facts = { company, employee: workers.get(line.employeeId) ?? null };
    return !line._isValid || lacksPayCode(line, facts) || !rateValid(line, facts);
  });
}

function requiredError(field: string): Html {
  return html`<strong>${field}</strong> is required. <br /><br />
    (<em>Time Sheet</em> tab)`;
}
