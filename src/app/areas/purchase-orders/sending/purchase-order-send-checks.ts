import { type Html, html } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Company } from '../../../services/account/company';
import type { PurchaseOrder } from '../order/purchase-order';
import { emailLacksCheck } from '../order/purchase-order-rules';

/** Why orders can't be sent, in words for the user. */
export interface Obstacle {
  title: string;
  text: string;
}

/** `alone` is set if the user sends a single order. Where approvals are available, it may exceed its estimate. */
export function findObstacle(
  orders: readonly PurchaseOrder[],
  company: Company,
  alone?: { approvalsAvailable: boolean },
): Obstacle | undefined {
  const lines = orders.flatMap(order => order.lines);
  const checksEstimates = !alone?.approvalsAvailable;
  const isTooDear = company.warnIfExceedEstimatedPrice && !company.actualCostsMayExceedEstimate;
  const isTooMuch = company.warnIfExceedEstimatedQuantity && !company.actualQuantityMayExceedEstimate;
  const lacking = (what: string) => ({
    title: "Can't Send",
    text: `${alone ? 'This Purchase Order' : 'One or more Purchase Orders'} has no ${what}`,
  });
  const wrong = (text: string) => ({ title: "Something's not right...", text });
  const exceeding = (what: string) =>
    wrong(`${alone ? 'This' : 'At least one'} Purchase Order exceeds the originally estimated ${what}.`);

  if (orders.some(order => !order.lines.length)) return lacking('Lines');
  // Without a number, the back office couldn't recognise an order that is sent twice.
  if (orders.some(hasNoNumber)) return lacking('P/O Number');
  if (lines.some(line => line._needsAttention)) return wrong('At least one Line requires attention.');
  if (checksEstimates && isTooDear && lines.some(line => line._costExceedsEstimate)) return exceeding('cost');
  if (checksEstimates && isTooMuch && lines.some(line => line._qtyExceedsEstimate)) return exceeding('quantity');
  return undefined;
}

function hasNoNumber({ purchaseOrderNumber }: PurchaseOrder): boolean {
  return stringIsNullOrEmpty(purchaseOrderNumber);
}

/** Above the limit an order has to be checked by somebody else. */
export function isWronglyChecked({ _isOverLimit, checkedStatus }: PurchaseOrder): boolean {
  return _isOverLimit && checkedStatus;
}

export function askToUncheck(orders: readonly PurchaseOrder[], isAlone: boolean): Html {
  const subject = isAlone ? 'This Purchase Order' : 'At least one Purchase Order';
  const affected = isAlone ? 'this Purchase Order' : 'the affected Purchase Order(s)';
  const email = html`<br /><br />Unchecking will mean ${affected} will <strong>not</strong> be sent via email.`;
  return html`${subject} exceeds your authorised limit and therefore cannot be marked as <strong>Checked</strong>.
    <br /><br />Would you like to <strong>Uncheck</strong> it?${orders.some(order => order._emailRequested) ? email : ''}`;
}

/** The error if orders are to be e-mailed but have not been checked. */
export function findUncheckedEmails(orders: readonly PurchaseOrder[], company: Company): string | undefined {
  const count = orders.filter(order => emailLacksCheck(order, company)).length;
  const subject = count > 1 ? 'Purchase Orders' : 'Purchase Order';
  return count ? `${count} ${subject} are marked to be sent via email but are not marked as Checked.` : undefined;
}
