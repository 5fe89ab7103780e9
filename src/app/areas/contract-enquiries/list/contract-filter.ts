import { type ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { SearchMatchMode, SearchSpecificity } from '../../../infrastructure/enums/list-filters';
import { readDate, startOfDay } from '../../../infrastructure/utils/dates';
import { ciContains, ciEquals } from '../../../infrastructure/utils/text';
import type { ContractEnquiry } from '../enquiry/contract-enquiry';

export const anyStatus = 0;

/** The search criteria. Empty texts, `anyStatus` and null are ignored. */
export interface ContractCriteria {
  readonly matchMode: SearchMatchMode;
  readonly specificity: SearchSpecificity;
  readonly searchClient: string;
  readonly searchContract: string;
  readonly searchSite: string;
  readonly searchStatus: ContractProjectStatus | typeof anyStatus;
  readonly searchStartFrom: string | null;
  readonly searchStartTo: string | null;
  /** The contract ended within this many days or has not ended yet. */
  readonly searchDays: number | null;
}

export const emptyCriteria = {
  searchClient: '',
  searchContract: '',
  searchSite: '',
  searchStatus: anyStatus,
  searchStartFrom: null,
  searchStartTo: null,
  searchDays: null,
} satisfies Partial<ContractCriteria>;

export const initialCriteria: ContractCriteria = {
  ...emptyCriteria,
  matchMode: SearchMatchMode.and,
  specificity: SearchSpecificity.like,
};

type Test = (enquiry: ContractEnquiry) => boolean;

/** Keeps the stored order. In "or" mode, matches of the first criterion come first, then those of the next. */
export function findContracts(
  enquiries: readonly ContractEnquiry[],
  criteria: ContractCriteria,
): readonly ContractEnquiry[] {
  const tests = testsFor(criteria);
  if (!tests.length) return enquiries;
  if (criteria.matchMode === SearchMatchMode.and)
    return enquiries.filter(enquiry => tests.every(isMet => isMet(enquiry)));
  return [...new Set(tests.flatMap(isMet => enquiries.filter(isMet)))];
}

function testsFor(criteria: ContractCriteria): Test[] {
  const { searchClient, searchContract, searchSite, searchStatus, searchDays } = criteria;
  const isExact = criteria.specificity === SearchSpecificity.equals;
  const matches = isExact ? ciEquals : ciContains;
  const tests: Test[] = [];
  if (searchClient) tests.push(({ clientName }) => matches(clientName, searchClient));
  if (searchContract)
    tests.push(({ contractTypeLetterAndNumber: name }) =>
      isExact ? contractNumberMatches(name, searchContract) : ciContains(name, searchContract),
    );
  if (searchStatus) tests.push(({ projectStatus }) => projectStatus === searchStatus);
  if (searchSite) tests.push(({ siteReference }) => matches(siteReference, searchSite));
  if (searchDays) tests.push(({ projectEndDate }) => isWithin(projectEndDate, startOfDay(new Date(), -searchDays)));
  const [from, to] = [readDate(criteria.searchStartFrom), readDate(criteria.searchStartTo)];
  if (from || to) {
    const [first, end] = [from && startOfDay(from), to && startOfDay(to, 1)];
    tests.push(({ projectStartDate }) => isWithin(projectStartDate, first, end));
  }
  return tests;
}

/** Compares only the digits of the contract's name: "A12-34" matches "1234". */
export function contractNumberMatches(name: string, searchContract: string): boolean {
  const digits = name.replace(/\D/g, '');
  return digits !== '' && Number(digits) === parseFloat(searchContract);
}

/** False for a contract without the date. Ignores a limit beyond the range of `Date`, such as a million years ago. */
function isWithin(value: string | null, first: Date | null, end: Date | null = null): boolean {
  const date = readDate(value);
  return !!date && !(first && date < first) && !(end && date >= end);
}
