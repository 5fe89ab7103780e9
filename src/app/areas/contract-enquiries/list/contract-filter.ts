import { type ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { SearchMatchMode, SearchSpecificity } from '../../../infrastructure/enums/list-filters';
import { readDate } from '../../../infrastructure/utils/dates';
import { ciContains, ciEquals } from '../../../infrastructure/utils/text';
import type { ContractEnquiry } from '../enquiry/contract-enquiry';

export const anyStatus = 0;

/** What the user looks for. Empty texts, any status and missing dates and days ask for nothing. */
export interface ContractCriteria {
  readonly matchMode: SearchMatchMode;
  readonly specificity: SearchSpecificity;
  readonly searchClient: string;
  readonly searchContract: string;
  readonly searchSite: string;
  readonly searchStatus: ContractProjectStatus | typeof anyStatus;
  readonly searchStartFrom: string | null;
  readonly searchStartTo: string | null;
  /** The contract ended within so many days, or is yet to end. */
  readonly searchDays: number | null;
}

export const noCriteria = {
  searchClient: '',
  searchContract: '',
  searchSite: '',
  searchStatus: anyStatus,
  searchStartFrom: null,
  searchStartTo: null,
  searchDays: null,
} satisfies Partial<ContractCriteria>;

export const firstCriteria: ContractCriteria = {
  ...noCriteria,
  matchMode: SearchMatchMode.and,
  specificity: SearchSpecificity.like,
};

type Test = (enquiry: ContractEnquiry) => boolean;

/** In stored order; where any criterion will do, those that meet the first one come first. */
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

/** Whether a number is that of a contract, whatever letters and signs the contract's name has besides. */
export function contractNumberMatches(name: string, searchContract: string): boolean {
  const digits = name.replace(/\D/g, '');
  return digits !== '' && Number(digits) === parseFloat(searchContract);
}

/** A contract without the date is not. */
function isWithin(value: string | null, first: Date | null, end: Date | null = null): boolean {
  const date = readDate(value);
  return !!date && (!first || date >= first) && (!end || date < end);
}

function startOfDay(date: Date, daysLater = 0): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater);
}
