import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { ContractVariationItemReference } from '../../../services/reference/contract';
import { VatRate } from '../../../services/reference/vat-rate';
import { PurchaseOrderLine } from './purchase-order';
import {
  withDiscount,
  withDiscountPercent,
  withHirePeriod,
  withHireQuantity,
  withItem,
  withPrice,
  withQuantity,
  withUnitDiscount,
  withVatCode,
} from './purchase-order-line-changes';
import { type LineFacts, withTotals } from './purchase-order-line-rules';

const aRate = (vatCode: number, vatRatePercentage: number) => a(VatRate, { vatCode, vatRatePercentage });
const facts: LineFacts = {
  company: new Company(),
  vatRates: [aRate(0, 0), aRate(1, 20)],
  itemReferences: [],
  elsewhere: new Map(),
};

/** Three at £20.00. */
const aLine = (change: Partial<PurchaseOrderLine> = {}) =>
  Object.assign(new PurchaseOrderLine(), { quantity: 3, price: 20, vatCode: 1 }, change);
const discounts = ({ shownDiscountPercent, unitDiscount, discount, netTotal }: PurchaseOrderLine) => [
  shownDiscountPercent,
  unitDiscount,
  discount,
  netTotal,
];

type Entry = [change: typeof withDiscount, value: number];

it.each<
  [
    name: string,
    entries: Entry[],
    percent: number,
    unit: number,
    discount: number,
    net: number,
    line?: Partial<PurchaseOrderLine>,
  ]
>([
  ['a percentage', [[withDiscountPercent, 12.5]], 12.5, 2.5, 7.5, 52.5],
  ['a discount per unit', [[withUnitDiscount, 1.1]], 5.5, 1.1, 3.3, 56.7],
  ['a discount', [[withDiscount, 10]], 16.66667, 3.33, 10, 50],
  ['a surcharge', [[withDiscount, -6]], -10, -2, -6, 66],
  [
    'all three, the percentage last',
    [
      [withUnitDiscount, 1.1],
      [withDiscount, 10],
      [withDiscountPercent, 12.5],
    ],
    12.5,
    2.5,
    7.5,
    52.5,
  ],
  [
    'a percentage, then another quantity',
    [
      [withDiscountPercent, 12.5],
      [withQuantity, 5],
    ],
    12.5,
    2.5,
    12.5,
    87.5,
  ],
  [
    'a discount per unit, then another price',
    [
      [withUnitDiscount, 1.1],
      [withPrice, 8],
    ],
    5.5,
    0.44,
    1.32,
    22.68,
  ],
  [
    'a discount of less than a penny for each unit',
    [[withDiscount, 4]],
    0.47059,
    0,
    4,
    846,
    { quantity: 1000, price: 0.85 },
  ],
  [
    'a percentage of less than a penny for each unit',
    [[withDiscountPercent, 2.5]],
    2.5,
    0,
    0.45,
    17.55,
    { quantity: 100, price: 0.18 },
  ],
  [
    'a discount per unit, then the right quantity',
    [
      [withUnitDiscount, 1.31],
      [withQuantity, 737],
    ],
    27.87234,
    1.31,
    965.47,
    2498.43,
    { quantity: 16.88, price: 4.7 },
  ],
  [
    'a discount, then two other quantities',
    [
      [withDiscount, 1000],
      [withQuantity, 600],
      [withQuantity, 300],
    ],
    0.33334,
    3.33,
    1000,
    298_997,
    { quantity: 300, price: 999.99 },
  ],
  [
    'a percentage before the quantity',
    [
      [withDiscountPercent, 12.5],
      [withQuantity, 5],
    ],
    12.5,
    2.5,
    12.5,
    87.5,
    { quantity: 0 },
  ],
  [
    'a discount before the quantity',
    [
      [withDiscount, 10],
      [withQuantity, 5],
    ],
    10,
    2,
    10,
    90,
    { quantity: 0 },
  ],
])('keeps the discount entered last: %s', (_, entries, ...rest) => {
  const [expected, start] = [rest.slice(0, 4), rest[4]];
  const line = entries.reduce<PurchaseOrderLine>((line, [change, value]) => change(line, value, facts), aLine(start));
  expect(discounts(line)).toEqual(expected);
  expect(discounts(withTotals(line, facts))).toEqual(expected); // on "Done"
});

describe('choosing an item', () => {
  const anItem = (change: Partial<ContractVariationItemReference>) =>
    Object.assign(new ContractVariationItemReference(), { itemReference: 'DIGGER', costRate: 12.5 }, change);
  const weeks = anItem({ plantDuration: 2, plantDurationPeriod: 4, estimatedTotalQuantity: 10, previousQty: 2 });

  it('sets the price, the quantity that is left of the estimate, and the VAT code', () => {
    const left = (estimatedTotalQuantity: number, previousQty: number) =>
      withItem(aLine(), anItem({ estimatedTotalQuantity, previousQty }), facts).quantity;
    expect([left(10, 4), left(10, 12), left(0.3, 0.1)]).toEqual([6, 0, 0.2]);

    const item = anItem({ estimatedTotalQuantity: 2, purchaseVatCode: 0 });
    expect(withItem(aLine(), item, facts)).toMatchObject({ price: 12.5, netTotal: 25, vatCode: 0, grossTotal: 25 });
    const screws = anItem({ costRate: 0.385, estimatedTotalQuantity: 10_000 });
    expect(withItem(aLine(), screws, facts)).toMatchObject({ price: 0.385, netTotal: 3850 });
    expect(withItem(aLine({ _vatCodeTakenFromSupplier: true }), item, facts)).toMatchObject({ vatCode: 1 });
    expect(withItem(aLine(), anItem({}), facts)).toMatchObject({ vatCode: 1 });
    const ownCode = withVatCode(aLine({ _vatCodeTakenFromSupplier: true }), 1, facts);
    expect(withItem(ownCode, item, facts)).toMatchObject({ vatCode: 0 });
  });

  it('keeps the discount as a percentage, not as an amount', () => {
    const cheap = anItem({ costRate: 2, estimatedTotalQuantity: 1 });
    const discounted = withUnitDiscount(aLine(), 10, facts);
    expect(discounts(withItem(discounted, cheap, facts))).toEqual([50, 1, 1, 1]);
    const usedUp = anItem({ costRate: 2 });
    expect(discounts(withItem(discounted, usedUp, facts))).toEqual([50, 1, 0, 0]);
  });

  it('sets the hire period of plant, and clears it for an item that is bought', () => {
    const digger = withItem(aLine({ itemPlantHirePeriod: 99, plantHireQuantity: 1 }), weeks, facts);
    expect(digger).toMatchObject({
      _isPlantHire: true,
      itemPlantDuration: 2,
      itemPlantHirePeriod: 4,
      plantHireQuantity: 2,
    });
    expect(digger).toMatchObject({ quantity: 8, netTotal: 100 });
    const bought = { _isPlantHire: false, itemPlantDuration: null, itemPlantHirePeriod: null, plantHireQuantity: null };
    expect(withItem(digger, anItem({}), facts)).toMatchObject(bought);
  });

  it('multiplies hire quantity by hire period once both are known', () => {
    const hired = withHireQuantity(aLine({ quantity: 7 }), 3, facts);
    expect(hired.quantity).toBe(7);
    const forTwo = withHirePeriod(hired, 2, facts);
    expect(forTwo).toMatchObject({ quantity: 6, netTotal: 120 });
    expect(withHireQuantity(forTwo, 0.1, facts)).toMatchObject({ quantity: 0.2, plantHireQuantity: 0.1 });
  });
});
