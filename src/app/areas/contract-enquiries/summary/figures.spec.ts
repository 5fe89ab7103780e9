import { a } from '../../../../testing/records';
import { MarginPercentCalculationBasis } from '../../../infrastructure/enums/company-parameters';
import { ContractEnquiry } from '../enquiry/contract-enquiry';
import { figuresOf } from './figures';

const { revenue, cost } = MarginPercentCalculationBasis;
const figures = (fields: Partial<ContractEnquiry>, basis: MarginPercentCalculationBasis = revenue) =>
  figuresOf(a(ContractEnquiry, fields), basis);

it.each([
  { net: 1000, costs: 750, basis: revenue, margin: '£250', percent: '25%' },
  { net: 1000, costs: 750, basis: cost, margin: '£250', percent: '33.33%' },
  { net: 800, costs: 1600, basis: revenue, margin: '-£800', percent: '-100%', isLoss: true },
  { net: 12345.6, costs: 0, basis: revenue, margin: '£12,346', percent: '100%' },
  { net: null, costs: null, basis: cost, margin: '£0', percent: '0%' },
  { net: -20, costs: 180, basis: revenue, margin: '-£200', percent: 'n/a', isLoss: true },
  { net: 0, costs: 5, basis: revenue, margin: '-£5', percent: 'n/a', isLoss: true },
])('margin for a revenue of $net and costs of $costs', ({ net, costs, basis, margin, percent, isLoss = false }) => {
  const shown = figures({ totalRevenueNetValue: net, actualCostPriceTotal: costs }, basis);
  expect(shown.currentMargin).toEqual({ amount: margin, percent, isLoss });
});

it('takes the main contractor’s discount off the estimated revenue', () => {
  const shown = figures({
    estimatedRevenueTotal: 1923,
    mainContractorDiscountPercentage: 7,
    estimatedCostTotal: 1788.39, // 1923 less 7 %, which is stored as slightly less
  });
  expect(shown.estimatedMargin).toEqual({ amount: '£0', percent: '0%', isLoss: false });
  expect(shown.revenueRows[0]!.values).toEqual(['£1,923', '7%', '(none)', '£1,788']);
});

it('highlights costs that exceed the estimate, but not those that equal it', () => {
  const { costLines } = figures({
    estimatedCostTotal: 100,
    purchaseOrderPriceTotal: 100,
    actualCostPriceTotal: 100.01,
  });
  expect(costLines.map(({ amount }) => amount)).toEqual(['£100', '£100', '£0', '£100', '£0']);
  expect(costLines.filter(({ isExcess }) => isExcess)).toMatchObject([{ label: 'Actual Costs' }]);
});

it('shows missing revenue figures as "(none)", and calculates what is still to be invoiced', () => {
  const { revenueRows } = figures({
    estimatedRevenueTotal: 2000,
    mainContractorDiscountPercentage: 5,
    totalRevenueGrossValue: 999.7,
    totalRevenueNetValue: 900,
    salesLedgerAllocations: 0,
  });
  expect(revenueRows.slice(3).map(({ values }) => values)).toEqual([
    ['£1,000', '(none)', '(none)', '£900'],
    ['(none)', '(none)', '(none)', '£0'],
    ['£1,000', '£50', '(none)', '£1,100'],
  ]);
  expect(
    figures({})
      .revenueRows.flatMap(({ values }) => values)
      .filter(value => value !== '(none)'),
  ).toEqual([]);
});
