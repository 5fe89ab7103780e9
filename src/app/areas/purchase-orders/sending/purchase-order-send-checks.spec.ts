import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { findObstacle, findUncheckedEmails } from './purchase-order-send-checks';

const warned = { warnIfExceedEstimatedPrice: true, warnIfExceedEstimatedQuantity: true };
const withLine = (line: Partial<PurchaseOrderLine>, order: Partial<PurchaseOrder> = {}) =>
  Object.assign(
    new PurchaseOrder(),
    { purchaseOrderNumber: '1', contractId: 'contract', variationNumber: 0, supplierId: '7', ...order },
    { allLines: [a(PurchaseOrderLine, line)] },
  );
const tooDear = withLine({ _costExceedsEstimate: true });
const tooMuch = withLine({ _qtyExceedsEstimate: true });

it.each([
  { name: 'nothing is wrong', order: withLine({}) },
  {
    name: 'all lines are deleted',
    order: withLine({ isDeleted: true }),
    together: /Purchase Orders has no Lines/,
    alone: /This .* has no Lines/,
  },
  {
    name: 'the number is missing',
    order: withLine({}, { purchaseOrderNumber: ' ' }),
    company: { generatePurchaseOrderNumbers: true, amendPurchaseOrderNumbers: true },
    together: /has no P\/O Number/,
    alone: /This .* has no P\/O Number/,
  },
  {
    name: 'the due date is missing',
    order: withLine({}, { dueDate: '' }),
    together: /Order 1: .*Due Date/,
    alone: /Order 1: .*Due Date/,
  },
  {
    name: 'a line needs attention',
    order: withLine({ _needsAttention: true }),
    together: /requires attention/,
    alone: /requires attention/,
  },
  {
    name: 'a line costs too much',
    order: tooDear,
    company: warned,
    together: /^At least one .* estimated cost/,
    alone: /^This .* estimated cost/,
  },
  {
    name: 'a quantity is too high',
    order: tooMuch,
    company: warned,
    together: /estimated quantity/,
    alone: /estimated quantity/,
  },
  {
    name: 'a line costs too much, and somebody approves single orders',
    order: tooDear,
    company: warned,
    approvalsAvailable: true,
    together: /estimated cost/,
  },
  {
    name: 'a line may cost more than estimated',
    order: tooDear,
    company: { ...warned, actualCostsMayExceedEstimate: true },
  },
  { name: 'the company wants no warnings', order: tooMuch },
])('finds whether orders can be sent if $name', ({ order, company, approvalsAvailable = false, together, alone }) => {
  const rules = a(Company, company);
  const found = [findObstacle([withLine({}), order], rules), findObstacle([order], rules, { approvalsAvailable })];
  [together, alone].forEach((text, i) =>
    expect(found[i] && String(found[i].text)).toEqual(text ? expect.stringMatching(text) : undefined),
  );
});

it('counts the orders that cannot be e-mailed because they are unchecked', () => {
  const company = a(Company, {
    checkingPurchaseOrdersAllowed: true,
    defaultPurchaseOrderCheckedStatus: 2,
  });
  const mailed = withLine({}, { _emailRequested: true });
  const checked = withLine({}, { _emailRequested: true, checkedStatus: true });
  expect(findUncheckedEmails([mailed, checked, withLine({})], company)).toMatch(/^1 Purchase Order are marked/);
  expect(findUncheckedEmails([mailed, mailed], company)).toMatch(/^2 Purchase Orders are marked/);
  expect(findUncheckedEmails([mailed], new Company())).toBeUndefined();
});
