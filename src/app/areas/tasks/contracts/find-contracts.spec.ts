import { OpportunityFilterOption } from '../../../infrastructure/enums/list-filters';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { Contract } from '../../../services/reference/contract';
import { a } from '../../../../testing/records';
import { findContracts, inOrder } from './find-contracts';

const contracts = [
  a(Contract, { contractNumber: '10', displayText: 'M10', accountReference: 'MOSSGATE', clientName: 'Moss Gate Ltd' }),
  a(Contract, { contractNumber: 'c5', siteReference: 'Low Ings', projectStatus: ContractProjectStatus.complete }),
  a(Contract, { contractNumber: '9', siteReference: 'High Ings ', projectStatus: ContractProjectStatus.declined }),
  a(Contract, { contractNumber: 'C5' }),
];

const { open, complete, all } = OpportunityFilterOption;

it.each([
  [open, '', '9 10 C5'],
  [complete, '', 'c5'],
  [all, '  ', '9 10 c5 C5'],
  [all, 'INGS', '9 c5'],
  [all, 'ings ', '9'],
  [open, 'm10', '10'],
  [open, 'moss gate', ''],
])('with the filter "%s", the search for "%s" finds %s', (filter, searchString, found) => {
  const numbers = findContracts(inOrder(contracts), searchString, filter).map(({ contractNumber }) => contractNumber);
  expect(numbers.join(' ')).toBe(found);
});
