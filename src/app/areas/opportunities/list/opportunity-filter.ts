import { OpportunityFilterOption } from '../../../infrastructure/enums/list-filters';
import { ciContains, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Opportunity } from '../../../services/reference/opportunity';
import { PickListItem } from '../../../services/reference/pick-list-item';

/** Options for a list of opportunities or contracts, both of which can be marked as complete. */
export function filterOptionsFor(documents: 'Opportunities' | 'Contracts'): PickListItem[] {
  return [
    { value: OpportunityFilterOption.open, text: 'Open', detail: `${documents} not yet marked as Complete` },
    { value: OpportunityFilterOption.complete, text: 'Complete', detail: `${documents} previously marked as Complete` },
    { value: OpportunityFilterOption.all, text: 'All', detail: "Don't filter the list" },
  ].map(({ value, text, detail }, i) => new PickListItem(value, text, detail, undefined, i));
}

export function passes({ complete }: Pick<Opportunity, 'complete'>, filter: OpportunityFilterOption): boolean {
  return filter === OpportunityFilterOption.all || complete === (filter === OpportunityFilterOption.complete);
}

/** Spaces are part of the search text, but a blank text matches everything. */
export function matches(opportunity: Opportunity, searchString: string): boolean {
  if (stringIsNullOrEmpty(searchString)) return true;
  const { oppNumber, jobName, stageRef, statusRef, estimatedRevenue, clientName, notes } = opportunity;
  return [oppNumber, jobName, stageRef, statusRef, String(estimatedRevenue ?? 0), clientName, notes].some(text =>
    ciContains(text, searchString),
  );
}
