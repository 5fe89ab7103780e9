import { type Html, html } from '../../../infrastructure/utils/html';
import type { Company } from '../../../services/account/company';
import { findOrderProblems, type ProblemField } from '../order/order-problems';
import type { PurchaseOrder } from '../order/purchase-order';

/** Why orders can't be sent, in words for the user. */
interface Obstacle {
  title: string;
  text: Html | string;
}

/** `alone` is set if the user sends a single order. Where approvals are available, it may exceed its estimate. */
export function findObstacle(
  orders: readonly PurchaseOrder[],
  company: Company,
  alone?: { approvalsAvailable: boolean },
): Obstacle | undefined {
  const facts = { company, approvalsAvailable: !!alone?.approvalsAvailable };
  const blocking = orders
    .flatMap(order => findOrderProblems(order, facts).map(problem => ({ ...problem, order })))
    .filter(({ blocks, field }) => blocks && field !== 'Checked Status'); // see `findUncheckedEmails`
  const lacking = (what: string) => ({
    title: "Can't Send",
    text: `${alone ? 'This Purchase Order' : 'One or more Purchase Orders'} has no ${what}`,
  });
  const wrong = (text: string) => ({ title: "Something's not right...", text });
  const exceeding = (what: string) =>
    wrong(`${alone ? 'This' : 'At least one'} Purchase Order exceeds the originally estimated ${what}.`);

  const obstacles: [ProblemField, Obstacle][] = [
    ['Lines', lacking('Lines')],
    ['P/O Number', lacking('P/O Number')], // the back office uses it to detect orders sent twice
    ['Cost Items', wrong('At least one Line requires attention.')],
    ['Cost', exceeding('cost')],
    ['Quantity', exceeding('quantity')],
    ...blocking.map(({ field, text, order }): [ProblemField, Obstacle] => [
      field,
      { title: "Can't Send", text: html`Purchase Order ${order.purchaseOrderNumber}: ${text}` },
    ]),
  ];
  return obstacles.find(([field]) => blocking.some(problem => problem.field === field))?.[1];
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
  const isUnchecked = (order: PurchaseOrder) =>
    findOrderProblems(order, { company, approvalsAvailable: false }).some(({ field }) => field === 'Checked Status');
  const count = orders.filter(isUnchecked).length;
  const subject = count > 1 ? 'Purchase Orders' : 'Purchase Order';
  return count ? `${count} ${subject} are marked to be sent via email but are not marked as Checked.` : undefined;
}
