import type { OpportunityFilterOption } from '../../../infrastructure/enums/list-filters';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { ciContains, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Contract } from '../../../services/reference/contract';
import { passes } from '../../opportunities/list/opportunity-filter';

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
  return contracts.filter(
    contract =>
      passes({ complete: contract.projectStatus === ContractProjectStatus.complete }, filter) &&
      matches(contract, searchString),
  );
}

function matches({ displayText, accountReference, siteReference }: Contract, searchString: string): boolean {
  if (stringIsNullOrEmpty(searchString)) return true;
  return [displayText, accountReference, siteReference].some(text => ciContains(text, searchString));
}
