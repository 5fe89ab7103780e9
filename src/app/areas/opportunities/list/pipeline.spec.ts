import { a } from '../../../../testing/records';
import { OpportunityFilterOption } from '../../../infrastructure/enums/list-filters';
import { Opportunity } from '../../../services/reference/opportunity';
import { OpportunityStage } from '../opportunity/opportunity-lookups';
import { matches, passes } from './opportunity-filter';
import { groupByStage, rowsOfPipeline } from './pipeline';

it('adds up the revenue of each stage, and lists the opportunities of expanded ones', () => {
  const [visit, old, pricing] = [
    a(OpportunityStage, { ref: 'VISIT', description: 'Site visit' }),
    a(OpportunityStage, { ref: 'OLD', description: 'Nobody is here' }),
    a(OpportunityStage, { ref: 'PRICING', description: ' ' }),
  ];
  const at = (stageRef: string, estimatedRevenue: number | null, exclude = false) =>
    a(Opportunity, { stageRef, estimatedRevenue, exclude });
  const opportunities = [at('PRICING', null), at('VISIT', 10.5), at('visit', 1), at('VISIT', 7, true), at('VISIT', 2)];
  const groups = groupByStage(opportunities, [visit, old, pricing]);
  expect(groups.map(({ name, revenue }) => [name, revenue])).toEqual([
    ['VISIT - Site visit', 12.5],
    ['PRICING', 0],
  ]);
  const [first, second] = groups;
  const [, one, , excluded, two] = opportunities;
  expect(rowsOfPipeline(groups, new Set([visit.uuid]))).toEqual([first, one, excluded, two, second]);
});

it.each([
  ['150', true],
  ['1500.5', true],
  ['1,500', false],
  ['ELLERBY', true],
  [' ellerby', false],
  ['   ', true],
  ['tender', false],
])('finds an opportunity by "%s": %s', (searchString, isFound) => {
  const opportunity = a(Opportunity, {
    oppNumber: '0000000812',
    estimatedRevenue: 1500.5,
    clientName: 'Ellerby Farms',
  });
  expect(matches(opportunity, searchString)).toBe(isFound);
});

it('filters opportunities by whether they are complete', () => {
  const { open, complete, all } = OpportunityFilterOption;
  const shown = (isComplete: boolean) =>
    [open, complete, all].filter(filter => passes(a(Opportunity, { complete: isComplete }), filter));
  expect([shown(false), shown(true)]).toEqual([
    [open, all],
    [complete, all],
  ]);
});
