import { a } from '../../../../testing/records';
import { SearchMatchMode, SearchSpecificity } from '../../../infrastructure/enums/list-filters';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { ContractEnquiry } from '../enquiry/contract-enquiry';
import { type ContractCriteria, contractNumberMatches, findContracts, initialCriteria } from './contract-filter';

const { won: open, complete } = ContractProjectStatus;
const contract = (letter: string, fields: Partial<ContractEnquiry>) =>
  a(ContractEnquiry, { contractTypeLetterAndNumber: letter, ...fields });
const contracts = [
  contract('A1', {
    clientName: 'Jones',
    siteReference: 'Mill',
    projectStatus: open,
    projectStartDate: '2026-03-31T17:30:00',
    projectEndDate: '2026-03-06',
  }),
  contract('B2', {
    clientName: 'Smith Ltd',
    siteReference: 'Old Mill',
    projectStatus: complete,
    projectStartDate: '2026-03-10',
    projectEndDate: '2026-03-05T23:59:00',
  }),
  contract('C3', {
    clientName: 'Smíth',
    projectStatus: open,
    projectStartDate: '2026-04-01',
    projectEndDate: '2027-01-01',
  }),
  contract('D4', { clientName: 'Smith', projectStartDate: '1900-01-01' }),
  contract('E5', {}),
];
const { or } = SearchMatchMode;
const { equals } = SearchSpecificity;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 13, 15) });
});
afterEach(() => {
  vi.useRealTimers();
});

it.each<[found: string, Partial<ContractCriteria>]>([
  ['A1 B2 C3 D4 E5', {}],
  ['A1 B2 C3 D4 E5', { matchMode: or }],
  ['B2 D4', { searchClient: 'SMITH' }],
  ['C3 D4', { searchClient: 'SMITH', specificity: equals }],
  ['B2', { searchClient: ' ' }],
  ['A1 B2', { searchSite: 'mill', matchMode: or }],
  ['A1', { searchSite: 'mill', specificity: equals }],
  ['C3', { searchContract: 'c' }],
  ['', { searchContract: 'c', specificity: equals }],
  ['D4', { searchContract: '004', specificity: equals }],
  // Matches of the first criterion come first, and no contract is listed twice.
  ['B2 D4 A1 C3', { searchClient: 'smith', searchStatus: open, matchMode: or }],
  ['', { searchClient: 'smith', searchStatus: open }],
  ['A1 C3 B2', { searchStatus: open, searchSite: 'mill', matchMode: or }],
  // The back office's placeholder dates are compared like any other date.
  ['A1 B2 D4', { searchStartTo: '2026-03-31' }],
  ['A1 B2 C3', { searchStartFrom: '2026-03-10T15:00:00.000Z' }],
  // In summer time, a picked day is stored as 23:00 UTC on the day before.
  ['C3', { searchStartFrom: '2026-03-31T23:00:00.000Z', searchStartTo: '2026-03-31T23:00:00.000Z' }],
  ['', { searchStartFrom: '2026-03-10', searchStartTo: '2026-03-01' }],
  ['A1 B2 C3 D4 E5', { searchStartFrom: 'soon' }],
  ['A1 C3', { searchDays: 7 }],
  ['A1 B2 C3', { searchDays: 300_000_000 }],
  ['A1 B2 C3 D4 E5', { searchDays: 0 }],
])('finds "%s" by %o', (found, criteria) => {
  const result = findContracts(contracts, { ...initialCriteria, ...criteria });
  expect(result.map(each => each.contractTypeLetterAndNumber).join(' ')).toBe(found);
});

it.each([
  ['C000123', '123', true],
  ['C000123', ' 0123.0abc', true],
  ['C000123', 'C123', false],
  ['C000123', '12', false],
  ['A12-34', '1234', true],
  ['None', '0', false],
])('contract %s matches the number "%s": %s', (name, number, isMatch) => {
  expect(contractNumberMatches(name, number)).toBe(isMatch);
});
