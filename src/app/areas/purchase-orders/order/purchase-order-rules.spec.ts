import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { checkOrderWithinLimit, explainOrderWarning } from './purchase-order-rules';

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

it('explains why an order needs attention, depending on the company', () => {
  const line = a(PurchaseOrderLine, { _costExceedsEstimate: true, _qtyExceedsEstimate: true, _needsAttention: true });
  const order = anOrder({ _isOverLimit: true, allLines: [line] });
  const company = a(Company, { warnIfExceedEstimatedPrice: true, warnIfExceedEstimatedQuantity: true });
  const reasons = (minding: Company, approvalsAvailable: boolean) =>
    String(explainOrderWarning(order, { company: minding, approvalsAvailable })).split('<br><br>- ');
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
