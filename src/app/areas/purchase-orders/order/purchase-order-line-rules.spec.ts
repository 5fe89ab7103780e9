import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { ContractVariationItemReference } from '../../../services/reference/contract';
import type { Usage } from '../../../services/reference/estimates';
import { VatRate } from '../../../services/reference/vat-rate';
import { PurchaseOrderLine } from './purchase-order';
import { getLineDescription, type LineFacts, withTotals } from './purchase-order-line-rules';

const aLine = (change: Partial<PurchaseOrderLine>) =>
  Object.assign(new PurchaseOrderLine(), { itemReference: 'SAND', vatCode: 1 }, change);
const anItem = (change: Partial<ContractVariationItemReference>) =>
  Object.assign(new ContractVariationItemReference(), { itemReference: 'SAND' }, change);
const factsWith = (change: Partial<LineFacts>): LineFacts => ({
  company: new Company(),
  vatRates: [a(VatRate, { vatCode: 1, vatRatePercentage: 20 })],
  itemReferences: [],
  elsewhere: new Map(),
  ...change,
});

describe('the amounts of a line', () => {
  it.each([
    { quantity: 3, price: 2.5, expected: [7.5, 1.5, 9] },
    { quantity: 3, price: 2.5, discount: 1, expected: [6.5, 1.3, 7.8] },
    { quantity: 4, price: 2.5, discount: -1, expected: [11, 2.2, 13.2] },
    { quantity: 0, price: 10, expected: [0, 0, 0] },
    { quantity: 1, price: 10.05, expected: [10.05, 2.01, 12.06] },
    { quantity: 10_000, price: 0.385, expected: [3850, 770, 4620] },
    { quantity: 0.5, price: 2.25, vatCode: null, expected: [1.13, 0, 1.13] }, // half a penny is rounded up
    { quantity: 0.5, price: 2.01, vatCode: 9, expected: [1, 0, 1] }, // as a binary number, 1.005 is slightly less
  ])('$quantity × $price less $discount: net, VAT and gross are $expected', ({ expected, ...line }) => {
    const { netTotal, vatAmount, grossTotal } = withTotals(aLine(line), factsWith({}));
    expect([netTotal, vatAmount, grossTotal]).toEqual(expected);
  });

  it('returns a new line without the attention flag, and does not change the given one', () => {
    const line = Object.freeze(aLine({ quantity: 1, price: 1, _needsAttention: true }));
    expect(withTotals(line, factsWith({}))).toMatchObject({ uuid: line.uuid, netTotal: 1, _needsAttention: false });
  });
});

describe('the estimate of an item', () => {
  const marks = ({ _costExceedsEstimate, _qtyExceedsEstimate }: PurchaseOrderLine) => [
    _costExceedsEstimate,
    _qtyExceedsEstimate,
  ];
  const money = { estimatedTotalCost: 100, previousCost: 60 };
  const amount = { estimatedTotalQuantity: 10, previousQty: 6 };
  const other = (share: Partial<Usage>) => new Map([['SAND', { quantity: 0, cost: 0, ...share }]]);

  it.each([
    { it: 'is reached', item: money, line: { price: 40 }, expected: [false, false] },
    { it: 'is exceeded by a penny', item: money, line: { price: 40.01 }, expected: [true, false] },
    {
      it: 'is exceeded together with other orders',
      item: money,
      line: { price: 15 },
      elsewhere: other({ cost: 30 }),
      expected: [true, false],
    },
    { it: 'is lowered by the excess', item: money, line: { price: 15 }, budgetExcess: 30, expected: [true, false] },
    {
      it: 'is reached exactly with decimals',
      item: { estimatedTotalCost: 0.3, previousCost: 0.1 },
      line: { price: 0.2 },
      expected: [false, false],
    },
    { it: 'is exceeded in quantity', item: amount, line: { quantity: 5 }, expected: [false, true] },
    {
      it: 'is exceeded in quantity together with other orders',
      item: amount,
      line: { quantity: 4 },
      elsewhere: other({ quantity: 1 }),
      expected: [false, true],
    },
    {
      it: 'is missing',
      item: { estimatedTotalCost: null, previousCost: 60, estimatedTotalQuantity: 0, previousQty: 6 },
      line: { price: 900 },
      expected: [false, false],
    },
    {
      it: 'has no booked amounts yet',
      item: { estimatedTotalCost: 10, estimatedTotalQuantity: 1 },
      line: { quantity: 9, price: 9 },
      expected: [false, false],
    },
  ])('$it', ({ item, line, elsewhere = new Map<string, Usage>(), budgetExcess = 0, expected }) => {
    const company = a(Company, { budgetExcess });
    const facts = factsWith({ company, itemReferences: [anItem(item)], elsewhere });
    const isMarked = expected.map(mark => !mark); // inverted, so that every mark has to change
    const [_costExceedsEstimate, _qtyExceedsEstimate] = isMarked;
    const counted = aLine({ quantity: 1, _costExceedsEstimate, _qtyExceedsEstimate, ...line });
    expect(marks(withTotals(counted, facts))).toEqual(expected);
  });

  it('keeps the marks of a line with an unknown item, and clears those of a line without one', () => {
    expect(marks(withTotals(aLine({ _costExceedsEstimate: true }), factsWith({})))).toEqual([true, false]);
    const withoutItem = aLine({ itemReference: '', _costExceedsEstimate: true });
    expect(marks(withTotals(withoutItem, factsWith({})))).toEqual([false, false]);
  });
});

it('describes a line by its own text, or else by that of its item', () => {
  const items = [anItem({ description: 'Sharp sand' })];
  const lines = [{ description: 'Sand for the yard' }, {}, { itemReference: 'GONE' }];
  expect(lines.map(line => getLineDescription(aLine(line), items))).toEqual([
    'Sand for the yard',
    'Sharp sand',
    '(none)',
  ]);
});
