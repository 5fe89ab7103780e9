import { type Problem, requiredError } from '../../../components/mlo-problem-bar/problem';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { localDay } from '../../../infrastructure/utils/dates';
import { html } from '../../../infrastructure/utils/html';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Company } from '../../../services/account/company';
import { findExcess } from '../../../services/reference/estimates';
import type { Supplier } from '../../../services/reference/supplier';
import type { PurchaseOrder } from './purchase-order';

export type ProblemField =
  | 'Limit'
  | 'Cost'
  | 'Quantity'
  | 'Lines'
  | 'Cost Items'
  | 'Due Date'
  | 'Dates'
  | 'Email Address'
  | 'Internal Reference'
  | 'Contract'
  | 'Variation'
  | 'Supplier'
  | 'P/O Number'
  | 'Checked Status';

export interface OrderProblem extends Problem {
  readonly field: ProblemField;
  /** What blocks saving also blocks sending. Other problems are only warnings. */
  readonly blocks?: 'saving' | 'sending';
}

/** Problems that can be solved after saving, and are only shown then. Others are shown while the order is edited. */
export const shownAfterSaving: readonly ProblemField[] = ['P/O Number', 'Checked Status'];

export interface ProblemFacts {
  readonly company: Company;
  readonly approvalsAvailable: boolean;
  /** The order's supplier; null if it isn't on the device. If undefined, the e-mail address is not checked. */
  readonly supplier?: Supplier | null;
}

/** Finds everything that is missing or wrong in an order. */
export function findOrderProblems(
  order: PurchaseOrder,
  { company, approvalsAvailable, supplier }: ProblemFacts,
): OrderProblem[] {
  const { lines, dueDate, _emailRequested } = order;
  const excesses = lines.map(line => findExcess(line, company));
  const checksOrders =
    company.checkingPurchaseOrdersAllowed && company.defaultPurchaseOrderCheckedStatus !== DefaultCheckedStatus.unused;
  const approval = approvalsAvailable ? ' so will need approval' : '';

  const error = (text: Problem['text']) => ({ text, color: 'danger', blocks: 'saving' }) as const;
  const required = (field: string) => error(requiredError(field).text);
  const beforeSending = (text: string) => ({ text, color: 'warning', blocks: 'sending' }) as const;
  const excess = (isAllowed: boolean) =>
    ({
      text: `This Order exceeds its original estimate${approval}`,
      color: approvalsAvailable ? 'warning' : 'danger',
      blocks: isAllowed || approvalsAvailable ? undefined : 'sending',
    }) as const;

  const checks: [ProblemField, isFound: boolean, Omit<OrderProblem, 'field'>][] = [
    ['Limit', order._isOverLimit, { text: `This Order exceeds your authorisation limit${approval}`, color: 'warning' }],
    ['Cost', excesses.some(({ isTooDear }) => isTooDear), excess(company.actualCostsMayExceedEstimate)],
    ['Quantity', excesses.some(({ isTooMuch }) => isTooMuch), excess(company.actualQuantityMayExceedEstimate)],
    ['Lines', !lines.length, required('At least one Line')],
    [
      'Cost Items',
      lines.some(line => line._needsAttention),
      error(html`<strong>At least one Line</strong> requires attention`),
    ],
    ['Due Date', !dueDate, required('Due Date')],
    [
      'Dates',
      !!dueDate && localDay(dueDate) < localDay(order.orderDate),
      error(html`<strong>Due Date</strong> cannot be before <strong>Order Date</strong>`),
    ],
    [
      'Email Address',
      _emailRequested && !order.emailAddress && supplier !== undefined && stringIsNullOrEmpty(supplier?.emailAddress),
      error(html`<strong>Email Address</strong> is required to send email`),
    ],
    ['Internal Reference', company.internalRefRequired && !order.internalReference, required('Internal Reference')],
    ['Contract', !order.contractId, required('Contract')],
    ['Variation', order.variationNumber === null, required('Variation')],
    // The supplier of a recalled order need not be on the device.
    ['Supplier', !order.supplierId && !order.supplierAccountReference, required('Supplier')],
    [
      'P/O Number',
      stringIsNullOrEmpty(order.purchaseOrderNumber),
      beforeSending("You'll need to assign a Purchase Order Number before you can send it."),
    ],
    [
      'Checked Status',
      checksOrders && _emailRequested && !order.checkedStatus,
      beforeSending('The Purchase Order must be marked as Checked in order to be sent via email'),
    ],
  ];
  return checks.filter(([, isFound]) => isFound).map(([field, , problem]) => ({ field, ...problem }));
}
