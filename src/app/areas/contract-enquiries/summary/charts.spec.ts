import { a } from '../../../../testing/records';
import { ContractEnquiry } from '../enquiry/contract-enquiry';
import { buildChartOptions } from './charts';

const charts = (fields: Partial<ContractEnquiry>) => buildChartOptions(a(ContractEnquiry, fields), false);

it.each([
  { spent: 0, of: 0, label: '0% Spent, 100% Unspent', slices: [0, 100] },
  { spent: 33.4, of: 100, label: '33% Spent, 67% Unspent', slices: [33, 67] },
  { spent: 130, of: 100, label: '130% Spent, 0% Unspent', slices: [100, 0] },
  { spent: 5, of: 0, label: 'n/a Spent, 0% Unspent', slices: [100, 0] },
])('the cost ring shows $spent spent of $of', ({ spent, of, label, slices }) => {
  const { costRing } = charts({ actualCostPriceTotal: spent, estimatedCostTotal: of });
  expect(costRing).toMatchObject({ label, config: { data: { datasets: [{ data: slices }] } } });
});

it.each([
  { invoiced: 100, of: 300, label: '33.33% Invoiced, 66.67% Not Invoiced', slices: [33, 67] },
  { invoiced: 5, of: 0, label: '100.00% Invoiced, 0.00% Not Invoiced', slices: [100, 0] },
  { invoiced: null, of: null, label: '0.00% Invoiced, 100.00% Not Invoiced', slices: [0, 100] },
])('the revenue ring shows $invoiced invoiced of $of', ({ invoiced, of, label, slices }) => {
  const { revenueRing } = charts({ totalRevenueGrossValue: invoiced, estimatedRevenueTotal: of });
  expect(revenueRing).toMatchObject({ label, config: { data: { datasets: [{ data: slices }] } } });
});

it('rounds amounts to whole pounds in labels, halves away from zero, but not in the bars', () => {
  const { currentMarginBars, estimatedMarginBars } = charts({
    totalRevenueNetValue: 1999.5,
    actualCostPriceTotal: -249.5,
    estimatedRevenueTotal: -0.4,
  });
  expect(currentMarginBars.label).toBe('Revenue: £2000, Costs: £-250');
  expect(currentMarginBars.config.data.datasets.map(({ data }) => data)).toEqual([[1999.5], [-249.5]]);
  expect(estimatedMarginBars.label).toBe('Est. Rev: £0, Est. Cost: £0');
});
