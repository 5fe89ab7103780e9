import { type Html, html } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Company } from '../../../services/account/company';
import type { TimeSheet } from './time-sheet';

/** Why the sheet may not be saved; nothing when it may. A clash: another unsent sheet has its employee and week. */
export function findObstacle(sheet: TimeSheet, company: Company, isClashing: boolean): Html | string | undefined {
  if (stringIsNullOrEmpty(sheet.description)) return isRequired('Time Sheet Reference');
  if (company.internalRefRequired && stringIsNullOrEmpty(sheet.internalReference))
    return isRequired('Internal Reference');
  if (!sheet.date) return isRequired('Date');
  if (isClashing) return `There is already a Time Sheet in the Outbox for this employee, Week ${sheet.weekNumber}.`;
  if (!sheet.lines.length) return 'This Time Sheet has no Lines.';
  if (sheet.lines.some(line => !line._isValid)) return "One or more of this Time Sheet's Lines is not valid.";
  return undefined;
}

function isRequired(field: string): Html {
  return html`<strong>${field}</strong> is required. <br /><br />
    (<em>Time Sheet</em> tab)`;
}
