import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { Opportunity } from '../../../services/reference/opportunity';
import { copyOf, marginOf, missingFields, revenueOf } from './opportunity-rules';

it('links a copy to the opportunity it was made from, and to the first one in the series', () => {
  const first = a(Opportunity, { id: 7, rowVersion: 3, oppNumber: '0000000007', noteNumber: 9, notes: 'Ring first' });
  const copy = copyOf(first);
  expect(copy).toMatchObject({ id: 0, rowVersion: 0, oppNumber: '', noteNumber: 0, notes: 'Ring first' });
  expect(copy).toMatchObject({ dupParentId: 7, dupParentJobNumber: '0000000007', dupRootId: 7 });
  expect(copy.uuid).not.toBe(first.uuid);

  const copyOfCopy = copyOf(a(Opportunity, { ...copy, id: 8, oppNumber: '0000000008' }));
  expect(copyOfCopy).toMatchObject({ dupParentId: 8, dupParentJobNumber: '0000000008' });
  expect(copyOfCopy).toMatchObject({ dupRootId: 7, dupRootJobNumber: '0000000007' });
});

it.each([
  { estimatedCosts: 1000, estimatedMargin: 10, revenue: 1100 },
  { estimatedCosts: 99.99, estimatedMargin: 12.5, revenue: 112.49 },
  { estimatedCosts: 100.5, estimatedMargin: 1, revenue: 101.51 },
  { estimatedCosts: null, estimatedMargin: 10, revenue: 0 },
])('costs of $estimatedCosts and $estimatedMargin % margin give a revenue of $revenue', ({ revenue, ...figures }) => {
  expect(revenueOf(a(Opportunity, figures))).toBe(revenue);
});

it.each([
  { estimatedRevenue: 1200, estimatedCosts: 1000, margin: 20 },
  { estimatedRevenue: 400, estimatedCosts: 300, margin: 33.33333333 },
  { estimatedRevenue: 107, estimatedCosts: 100, margin: 7 },
  { estimatedRevenue: 400, estimatedCosts: 0, margin: 0 },
  { estimatedRevenue: null, estimatedCosts: 300, margin: -100 },
])('revenue of $estimatedRevenue and costs of $estimatedCosts give a margin of $margin %', ({ margin, ...figures }) => {
  expect(marginOf(a(Opportunity, figures))).toBe(margin);
});

it('requires a number only if the back office does not assign one', () => {
  const opportunity = a(Opportunity, { jobName: '  ', assignedTo: 'TB', statusRef: 'HOT', clientName: 'Ellerby' });
  expect(missingFields(opportunity, a(Company, { generateOpportunityNumbers: true }))).toEqual(['Name', 'Stage']);
  expect(missingFields(opportunity, a(Company))).toEqual(['Opportunity Number', 'Name', 'Stage']);
});
