import { OpportunityFilterOption } from '../../../infrastructure/enums/list-filters';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { ciContains, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Contract } from '../../../services/reference/contract';

const naturally = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** Sorts by contract number, with 9 before 10. */
export function inOrder(contracts: readonly Contract[]): Contract[] {
  return contracts.toSorted((a, b) => naturally.compare(a.contractNumber, b.contractNumber));
}

/** The contracts that match the filter, and have the text in one of the values that a row shows. */
export function findContracts(
  contracts: readonly Contract[],
  searchString: string,
  filter: OpportunityFilterOption,
): Contract[] {
  return contracts.filter(contract => passes(contract, filter) && matches(contract, searchString));
}

function passes({ projectStatus }: Contract, filter: OpportunityFilterOption): boolean {
  const isComplete = projectStatus === ContractProjectStatus.complete;
  return filter === OpportunityFilterOption.all || isComplete === (filter === OpportunityFilterOption.complete);
}

function matches({ displayText, accountReference, siteReference }: Contract, searchString: string): boolean {
  if (stringIsNullOrEmpty(searchString)) return true;
  return [displayText, accountReference, siteReference].some(text => ciContains(text, searchString));
}
