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
import { type LineFacts, recalculate } from './purchase-order-line-rules';

const aRate = (vatCode: number, vatRatePercentage: number) => a(VatRate, { vatCode, vatRatePercentage });
const factsFor = (useLineTotalPODiscounts: boolean): LineFacts => ({
  company: a(Company, { useLineTotalPODiscounts }),
  vatRates: [aRate(0, 0), aRate(1, 20)],
  itemReferences: [],
  elsewhere: new Map(),
});
const byTheUnit = factsFor(false);
const ofTheTotal = factsFor(true);

/** Three at £20.00. */
const aLine = (change: Partial<PurchaseOrderLine> = {}) =>
  Object.assign(new PurchaseOrderLine(), { quantity: 3, price: 20, vatCode: 1 }, change);
const discounts = ({ discountPercent, unitDiscount, discount, netTotal }: PurchaseOrderLine) => [
  discountPercent,
  unitDiscount,
  discount,
  netTotal,
];

describe('the last input counts', () => {
  const typed = {
    '12.5 %': (line: PurchaseOrderLine, facts: LineFacts) => withDiscountPercent(line, 12.5, facts),
    '£1.10 a unit': (line: PurchaseOrderLine, facts: LineFacts) => withUnitDiscount(line, 1.1, facts),
    '£10.00 off the line': (line: PurchaseOrderLine, facts: LineFacts) => withDiscount(line, 10, facts),
    'quantity 5': (line: PurchaseOrderLine, facts: LineFacts) => withQuantity(line, 5, facts),
    'price £8.00': (line: PurchaseOrderLine, facts: LineFacts) => withPrice(line, 8, facts),
    'quantity 0': (line: PurchaseOrderLine, facts: LineFacts) => withQuantity(line, 0, facts),
    Done: recalculate,
  };

  it.each<{ steps: (keyof typeof typed)[]; facts: LineFacts; expected: number[] }>([
    { steps: ['12.5 %'], facts: byTheUnit, expected: [12.5, 2.5, 7.5, 52.5] },
    { steps: ['12.5 %'], facts: ofTheTotal, expected: [12.5, 0, 7.5, 52.5] },
    { steps: ['£1.10 a unit'], facts: byTheUnit, expected: [5.5, 1.1, 3.3, 56.7] },
    { steps: ['£10.00 off the line'], facts: byTheUnit, expected: [16.66667, 3.33, 10, 50] },
    { steps: ['£10.00 off the line', 'Done'], facts: byTheUnit, expected: [16.66667, 3.33, 9.99, 50.01] },
    { steps: ['£10.00 off the line', 'Done'], facts: ofTheTotal, expected: [16.66667, 3.33, 10, 50] },
    { steps: ['12.5 %', 'quantity 5'], facts: byTheUnit, expected: [12.5, 2.5, 12.5, 87.5] },
    { steps: ['£1.10 a unit', 'price £8.00'], facts: byTheUnit, expected: [5.5, 0.44, 1.32, 22.68] },
    {
      steps: ['12.5 %', '£1.10 a unit', '£10.00 off the line', '12.5 %'],
      facts: byTheUnit,
      expected: [12.5, 2.5, 7.5, 52.5],
    },
    { steps: ['12.5 %', 'quantity 0', 'quantity 5'], facts: ofTheTotal, expected: [12.5, 0, 12.5, 87.5] },
    { steps: ['quantity 0', '£10.00 off the line', 'quantity 5'], facts: byTheUnit, expected: [0, 0, 0, 100] },
  ])('$steps: percentage, unit discount, discount and net total are $expected', ({ steps, facts, expected }) => {
    expect(discounts(steps.reduce<PurchaseOrderLine>((line, step) => typed[step](line, facts), aLine()))).toEqual(
      expected,
    );
  });
});

describe('choosing an item', () => {
  const anItem = (change: Partial<ContractVariationItemReference>) =>
    Object.assign(new ContractVariationItemReference(), { itemReference: 'DIGGER', costRate: 12.5 }, change);
  const weeks = anItem({ plantDuration: 2, plantDurationPeriod: 4, estimatedTotalQuantity: 10, previousQty: 2 });

  it('sets the price, the quantity that is left of the estimate, and the VAT code', () => {
    const left = (estimatedTotalQuantity: number, previousQty: number) =>
      withItem(aLine(), anItem({ estimatedTotalQuantity, previousQty }), byTheUnit).quantity;
    expect([left(10, 4), left(10, 12), left(0.3, 0.1)]).toEqual([6, 0, 0.2]);

    const item = anItem({ estimatedTotalQuantity: 2, purchaseVatCode: 0 });
    expect(withItem(aLine(), item, byTheUnit)).toMatchObject({ price: 12.5, netTotal: 25, vatCode: 0, grossTotal: 25 });
    expect(withItem(aLine({ _vatCodeTakenFromSupplier: true }), item, byTheUnit)).toMatchObject({ vatCode: 1 });
    expect(withItem(aLine(), anItem({}), byTheUnit)).toMatchObject({ vatCode: 1 });
    const ownCode = withVatCode(aLine({ _vatCodeTakenFromSupplier: true }), 1, byTheUnit);
    expect(withItem(ownCode, item, byTheUnit)).toMatchObject({ vatCode: 0 });
  });

  it('keeps the discount as a percentage, not as an amount', () => {
    const cheap = anItem({ costRate: 2, estimatedTotalQuantity: 1 });
    const discounted = withUnitDiscount(aLine(), 10, byTheUnit);
    expect(discounts(withItem(discounted, cheap, byTheUnit))).toEqual([50, 1, 1, 1]);
    const usedUp = anItem({ costRate: 2 });
    expect(discounts(withItem(discounted, usedUp, byTheUnit))).toEqual([50, 1, 0, 0]);
  });

  it('sets the hire period of plant, and clears it for an item that is bought', () => {
    const digger = withItem(aLine({ itemPlantHirePeriod: 99, plantHireQuantity: 1 }), weeks, byTheUnit);
    expect(digger).toMatchObject({
      _isPlantHire: true,
      itemPlantDuration: 2,
      itemPlantHirePeriod: 4,
      plantHireQuantity: 2,
    });
    expect(digger).toMatchObject({ quantity: 8, netTotal: 100 });
    const bought = { _isPlantHire: false, itemPlantDuration: null, itemPlantHirePeriod: null, plantHireQuantity: null };
    expect(withItem(digger, anItem({}), byTheUnit)).toMatchObject(bought);
  });

  it('multiplies hire quantity by hire period once both are known', () => {
    const hired = withHireQuantity(aLine({ quantity: 7 }), 3, byTheUnit);
    expect(hired.quantity).toBe(7);
    const forTwo = withHirePeriod(hired, 2, byTheUnit);
    expect(forTwo).toMatchObject({ quantity: 6, netTotal: 120 });
    expect(withHireQuantity(forTwo, 0.1, byTheUnit)).toMatchObject({ quantity: 0.2, plantHireQuantity: 0.1 });
  });
});
