import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { ContractVariationItemReference } from '../../../services/reference/contract';
import { TimeSheetLine } from './time-sheet';
import { calculateLineTotal, type LineFacts, recalculate, addHours } from './time-sheet-line-rules';

it.each([
  { hours: 7.5, rate: 12.34, total: 92.55 },
  { hours: 0.5, rate: 0.25, total: 0.13 },
  { hours: 8.5, rate: 34.65, total: 294.53 },
  { hours: 0.5, rate: 0.25, paymentType: 'D' as const, total: -0.12 },
  { hours: 2, rate: 10, paymentType: 'D' as const, total: -20 },
  { hours: 0.1, rate: 0.01, paymentType: 'D' as const, total: 0 },
  { hours: null, rate: 10, total: 0 },
  { hours: 8, rate: null, total: 0 },
])('$hours hours at $rate ($paymentType) come to $total', ({ total, ...line }) => {
  expect(calculateLineTotal(a(TimeSheetLine, line))).toBe(total);
});

it('shows hours as typed, but calculated ones with two decimals', () => {
  expect([7.125, 1 / 3, null].map(hours => a(TimeSheetLine, { hours }).shownHours)).toEqual([7.125, 0.33, null]);
});

describe('the budget warnings of a line', () => {
  const marksOf = (
    line: Partial<TimeSheetLine>,
    item: Partial<ContractVariationItemReference>,
    others: readonly Partial<TimeSheetLine>[] = [],
  ) => {
    const itemReferences = [a(ContractVariationItemReference, { itemReference: 'GANG', ...item })];
    const facts: LineFacts = {
      company: a(Company, { budgetExcess: 10 }),
      employee: null,
      itemReferences,
      offeredItems: itemReferences,
      elsewhere: addHours(
        new Map([['GANG', { quantity: 1, cost: 5 }]]),
        others.map(other => a(TimeSheetLine, { itemReference: 'GANG', ...other })),
      ),
    };
    const { _costExceedsEstimate, _qtyExceedsEstimate } = recalculate(
      a(TimeSheetLine, { itemReference: 'GANG', hours: 5, rate: 10, ...line }),
      facts,
    );
    return { cost: _costExceedsEstimate, hours: _qtyExceedsEstimate };
  };
  const booked = { previousCost: 100, actualCostPriceTotal: 20, previousQty: 10, purchaseInvoiceQty: 2 };

  it.each([
    // 100 booked, 20 spent, 5 in other sheets, 10 of excess and 50 for this line
    [
      { estimatedTotalCost: 185, estimatedTotalQuantity: 18 },
      { cost: false, hours: false },
    ],
    [
      { estimatedTotalCost: 184.99, estimatedTotalQuantity: 17.99 },
      { cost: true, hours: true },
    ],
    [
      { estimatedTotalCost: 0, estimatedTotalQuantity: null },
      { cost: false, hours: false },
    ],
    [
      { estimatedTotalCost: 1, previousCost: null, estimatedTotalQuantity: 1 },
      { cost: false, hours: true },
    ],
  ])('with %o are %o', (estimate, marks) => {
    expect(marksOf({}, { ...booked, ...estimate })).toEqual(marks);
  });

  it('do not appear if the estimate is used up exactly', () => {
    const item = { previousQty: 0.1, estimatedTotalQuantity: 1.3 }; // 0.1 + 1 + 0.2 gives 1.3000000000000003
    expect(marksOf({ hours: 0.2 }, item)).toEqual({ cost: false, hours: false });
    expect(marksOf({ hours: 0.21 }, item)).toEqual({ cost: false, hours: true });
  });

  it('include the other lines of the open time sheet, and disappear if item or hours are missing', () => {
    const item = { ...booked, estimatedTotalCost: 215, estimatedTotalQuantity: 20 };
    expect(marksOf({}, item, [{ total: 30, hours: 2 }, { total: 0.01 }])).toEqual({ cost: true, hours: false });
    const marked = { _costExceedsEstimate: true, _qtyExceedsEstimate: true };
    expect(marksOf({ ...marked, itemReference: 'OTHER' }, item)).toEqual({ cost: false, hours: false });
    expect(marksOf({ ...marked, hours: null }, item)).toEqual({ cost: false, hours: false });
  });
});
