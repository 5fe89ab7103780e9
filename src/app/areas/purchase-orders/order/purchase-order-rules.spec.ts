import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { Supplier } from '../../../services/reference/supplier';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { checkOrderWithinLimit, explainOrderWarning, isDueBeforeOrdered, orderIsValid } from './purchase-order-rules';

const anOrder = (change: Partial<PurchaseOrder> = {}) =>
  Object.assign(new PurchaseOrder(), { supplierId: '7', allLines: [a(PurchaseOrderLine)] }, change);

it.each([
  { limit: 100, grossTotals: [60, 40], isOverLimit: false },
  { limit: 100, grossTotals: [60, 40.01], isOverLimit: true },
  { limit: 0.3, grossTotals: [0.1, 0.2], isOverLimit: false },
  { limit: 0, grossTotals: [60], isOverLimit: false },
])('an order of $grossTotals is over a limit of $limit: $isOverLimit', ({ limit, grossTotals, isOverLimit }) => {
  const deleted = a(PurchaseOrderLine, { grossTotal: 999, isDeleted: true });
  const allLines = [...grossTotals.map(grossTotal => a(PurchaseOrderLine, { grossTotal })), deleted];
  const marks = [true, false].map(
    before =>
      checkOrderWithinLimit(anOrder({ allLines, _isOverLimit: before }), a(Company, { purchaseOrderAuthLimit: limit }))
        ._isOverLimit,
  );
  expect(marks).toEqual([isOverLimit, isOverLimit]);
});

it.each([
  ['2026-07-01T13:30:00.000Z', '2026-06-30T23:00:00.000Z', false], // both are on 1 July
  ['2026-07-01', '2026-06-30T23:00:00.000Z', false],
  ['2026-07-02T00:00:00', '2026-07-01', true],
  ['2026-07-02', '', false],
])('an order of %s that is due on %s is due too early: %s', (orderDate, dueDate, isTooEarly) => {
  expect(isDueBeforeOrdered(anOrder({ orderDate, dueDate }))).toBe(isTooEarly);
});

it('is valid with a supplier, a line, and the fields that company and e-mail require', () => {
  const byMail = { _emailRequested: true };
  const supplier = (emailAddress: string) => a(Supplier, { emailAddress });
  const isValid = (change: Partial<PurchaseOrder>, found: Supplier | null = null, company = new Company()) =>
    orderIsValid(anOrder(change), company, found);

  expect([isValid({}), isValid(byMail, supplier('a@b.uk')), isValid({ ...byMail, emailAddress: 'a@b.uk' })]).toEqual([
    true,
    true,
    true,
  ]);
  expect([
    isValid(byMail),
    isValid(byMail, supplier(' ')),
    isValid({}, null, a(Company, { internalRefRequired: true })),
    isValid({ supplierId: '' }),
    isValid({ orderDate: '2026-07-02', dueDate: '2026-07-01' }),
    isValid({ allLines: [a(PurchaseOrderLine, { isDeleted: true })] }),
    isValid({ allLines: [a(PurchaseOrderLine), a(PurchaseOrderLine, { _needsAttention: true })] }),
  ]).toEqual(Array(7).fill(false));
});

it('explains why an order needs attention, depending on the company', () => {
  const line = a(PurchaseOrderLine, { _costExceedsEstimate: true, _qtyExceedsEstimate: true, _needsAttention: true });
  const order = anOrder({ _isOverLimit: true, allLines: [line] });
  const company = a(Company, { warnIfExceedEstimatedPrice: true, warnIfExceedEstimatedQuantity: true });
  const reasons = (minding: Company, approvalsAvailable: boolean) =>
    String(explainOrderWarning(order, minding, approvalsAvailable)).split('<br><br>- ');
  const intro = 'This Purchase Order needs attention because:';
  const [limit, attention] = ['this order exceeds your authorisation limit', 'one or more lines requires attention'];
  expect(reasons(new Company(), true)).toEqual([intro, limit, attention]);
  expect(reasons(company, true)).toEqual([
    intro,
    limit,
    'one or more lines exceeds the estimated price and will therefore need approval',
    'one or more lines exceeds the estimated quantity and will therefore need approval',
    attention,
  ]);
  expect(reasons(company, false)[2]).toBe('one or more lines exceeds the estimated price');
});
