import { type Html, html } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Company } from '../../../services/account/company';
import type { TimeSheet } from './time-sheet';

/** Why the sheet can't be saved, if so. `isClashing`: another unsent sheet has the same employee and week. */
export function findObstacle(sheet: TimeSheet, company: Company, isClashing: boolean): Html | string | undefined {
  if (stringIsNullOrEmpty(sheet.description)) return requiredError('Time Sheet Reference');
  if (company.internalRefRequired && stringIsNullOrEmpty(sheet.internalReference))
    return requiredError('Internal Reference');
  if (!sheet.date) return requiredError('Date');
  if (isClashing) return `There is already a Time Sheet in the Outbox for this employee, Week ${sheet.weekNumber}.`;
  if (!sheet.lines.length) return 'This Time Sheet has no Lines.';
  if (sheet.lines.some(line => !line._isValid)) return "One or more of this Time Sheet's Lines is not valid.";
  return undefined;
}

function requiredError(field: string): Html {
  return html`<strong>${field}</strong> is required. <br /><br />
    (<em>Time Sheet</em> tab)`;
}
