import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { Contract, ContractVariationItemReference } from '../../../services/reference/contract';
import { Employee, PayCode } from '../../../services/reference/employee';
import { TimeSheetLine } from './time-sheet';
import {
  opened,
  refreshed,
  withContract,
  withEmployee,
  withFields,
  withItem,
  withPayCode,
  withPayType,
  withVariation,
} from './time-sheet-line-changes';
import type { LineFacts } from './time-sheet-line-rules';

const payCodes = [
  a(PayCode, { payCode: 5, description: 'Tool loan', rate: 10, deduction: true }),
  a(PayCode, { payCode: 1, description: 'Basic', rate: 24 }),
  a(PayCode, { payCode: 2, description: 'Overtime', rate: 36 }),
  a(PayCode, { payCode: 5, description: 'Tool allowance', rate: 3.5 }),
  a(PayCode, { payCode: 6, description: 'Bonus' }),
  a(PayCode, { payCode: 7, description: 'Expenses', rate: 0 }),
];
const onPayroll = a(Employee, { uuid: 'ben', defaultPayCode: 1, defaultCostRate: 23, paymentsAndDeductions: payCodes });
const refunded = a(Employee, { paymentsAndDeductions: [a(PayCode, { payCode: 7, rate: 2 })] });
const selfEmployed = a(Employee, { uuid: 'mick', defaultCostRate: 31, defaultItemReference: 'GANG' });
const paidByItem = a(Employee, { uuid: 'luca', defaultItemReference: 'GANG' });
const gang = a(ContractVariationItemReference, {
  ...{ itemReference: 'GANG', itemLineType: 'L', description: 'Groundworkers', unitOfMeasure: 'HR', costRate: 27.4 },
});
const joiners = a(ContractVariationItemReference, { itemReference: 'JOIN', itemLineType: 'J', costRate: 29.1 });

const factsOf = (employee: Employee | null, items = [gang, joiners]): LineFacts => ({
  company: new Company(),
  employee,
  itemReferences: items,
  offeredItems: items,
  elsewhere: new Map(),
});
const aLine = (fields: Partial<TimeSheetLine> = {}) =>
  a(TimeSheetLine, { contractId: 'contract', variationNumber: 0, hours: 2, ...fields });

it.each([
  ['a new line gets the default pay code', {}, onPayroll, { payCode: 1, rate: 24, total: 48 }],
  [
    'a deduction never takes the code of a payment',
    { paymentType: 'D' },
    onPayroll,
    { payCode: 5, rate: 10, total: -20 },
  ],
  ['the self-employed have a rate of their own', { rate: 24 }, selfEmployed, { payCode: null, rate: 31, total: 62 }],
  ['others get the rate of their item', { itemReference: 'JOIN' }, paidByItem, { itemReference: 'JOIN', rate: 29.1 }],
  [
    'a stored line keeps its code and rate',
    { _isNew: false, payCode: 2, rate: 40 },
    onPayroll,
    { payCode: 2, rate: 40 },
  ],
  ['a stored line gets the code it lacks', { _isNew: false, rate: 40 }, onPayroll, { payCode: 1, rate: 24 }],
  ['a stored line gets the rate of its code', { _isNew: false, payCode: 2 }, onPayroll, { payCode: 2, rate: 36 }],
  [
    'a stored line of somebody without pay codes loses its code',
    { _isNew: false, payCode: 2, rate: 36 },
    selfEmployed,
    { payCode: null, rate: 31 },
  ],
  ['a rate of 0 is kept', { _isNew: false, rate: 0 }, selfEmployed, { rate: 0, total: 0 }],
  [
    'an unknown employee changes nothing',
    { itemReference: 'OLD', rate: 12 },
    null,
    { payCode: null, rate: 12, total: 24 },
  ],
] as const)('when opened, %s', (_, fields, employee, expected) => {
  expect(opened(aLine(fields), factsOf(employee))).toMatchObject(expected);
});

it('selects the only available item, and copies its values', () => {
  const line = aLine({ _isNew: false, itemReference: 'OLD', description: 'Old', rate: 12 });
  const whole = { itemReference: 'GANG', description: 'Groundworkers', units: 'HR', lineType: 'L', rate: 27.4 };
  expect(opened(line, factsOf(null, [gang]))).toMatchObject(whole);
  expect(withVariation(line, 1, factsOf(null, [gang]))).toMatchObject({ variationNumber: 1, ...whole });
  expect(withVariation(line, 1, factsOf(null))).toMatchObject({ itemReference: null, units: '', rate: null });
  const school = a(Contract, { uuid: 'school', contractNumber: '1042' });
  const onSchool = { contractId: 'school', contractNumber: '1042', variationNumber: 0 };
  expect(withContract(line, school, 0, factsOf(selfEmployed))).toMatchObject({ ...onSchool, ...whole, rate: 31 });
  expect(withContract(line, school, 0, factsOf(onPayroll))).toMatchObject({ ...onSchool, itemReference: null });
  expect(withContract(line, school, null, factsOf(selfEmployed, []))).toMatchObject({ itemReference: null });
  expect(withContract(line, school, 0, factsOf(selfEmployed, []))).toMatchObject({ itemReference: 'GANG' });
  const kept = aLine({ _isNew: false, itemReference: 'GANG', description: 'As agreed', rate: 12 });
  expect(opened(kept, factsOf(null, [gang]))).toMatchObject({ description: 'As agreed', rate: 12 });
});

it('updates the line when another item, employee or pay code is chosen', () => {
  const overtime = aLine({ payCode: 2, rate: 40 });
  expect(withItem(overtime, 'JOIN', factsOf(onPayroll))).toMatchObject({ lineType: 'J', rate: 36, total: 72 });
  expect(withItem(overtime, 'JOIN', factsOf(a(Employee, { defaultLineType: 'W' })))).toMatchObject({ lineType: 'W' });
  expect(withPayCode(overtime, 1, factsOf(onPayroll))).toMatchObject({ payCode: 1, rate: 24, total: 48 });
  expect(withPayCode(overtime, 6, factsOf(onPayroll))).toMatchObject({ payCode: 6, rate: null, total: 0 });
  expect(withEmployee(overtime, 'mick', factsOf(selfEmployed))).toMatchObject({
    employeeId: 'mick',
    payCode: null,
    rate: 31,
  });
  const elsewhere = aLine({ itemReference: 'JOIN', rate: 12 });
  expect(withEmployee(elsewhere, 'luca', factsOf(paidByItem))).toMatchObject({ itemReference: 'GANG', rate: 27.4 });
  expect(withEmployee(elsewhere, 'luca', factsOf(paidByItem, [joiners]))).toMatchObject({
    itemReference: 'JOIN',
    rate: 29.1,
  });
});

it('takes the rate that the pay code has for the new pay type', () => {
  const choosing = factsOf(onPayroll);
  const byDefault = { ...choosing, company: a(Company, { timeSheetsAlwaysUseDefaultRates: true }) };
  const overtime = aLine({ payCode: 2, rate: 36 });
  expect(withPayType(overtime, 'D', choosing)).toMatchObject({ payCode: 2, rate: 36, total: -72 });
  const deduction = withPayType(overtime, 'D', byDefault);
  expect(deduction).toMatchObject({ paymentType: 'D', payCode: 5, rate: 10, total: -20 });
  expect(withPayType(deduction, 'P', byDefault)).toMatchObject({ payCode: 1, rate: 24, total: 48 });

  const allowance = aLine({ payCode: 5, rate: 3.5 });
  expect(withPayType(allowance, 'D', choosing)).toMatchObject({ payCode: 5, rate: 10, total: -20 });

  const stored = aLine({ _isNew: false, payCode: 2, rate: 36, paymentType: 'D' });
  expect(opened(stored, choosing)).toMatchObject({ payCode: 2 });
  expect(opened(stored, byDefault)).toMatchObject({ payCode: 5, rate: 10 });
  const paidOnly = a(Employee, { defaultPayCode: 1, paymentsAndDeductions: payCodes.slice(1) });
  expect(withPayType(overtime, 'D', { ...byDefault, employee: paidOnly })).toMatchObject({ payCode: null });
});

it('keeps an amount that the user has typed', () => {
  const facts = factsOf(onPayroll);
  const expenses = withFields(withPayCode(aLine({ itemReference: 'GANG' }), 7, facts), { rate: 62.5 }, facts);
  expect(withItem(expenses, 'JOIN', facts)).toMatchObject({
    itemReference: 'JOIN',
    payCode: 7,
    rate: 62.5,
    total: 125,
  });
  const deduction = withPayType(expenses, 'D', facts);
  expect(withPayType(deduction, 'P', facts)).toEqual(expenses);
});

it('takes the new rate after a download, unless the user has changed the old one', () => {
  const raised = a(Employee, { paymentsAndDeductions: [a(PayCode, { payCode: 1, rate: 30 })] });
  const rateAfter = (rate: number) => refreshed(aLine({ payCode: 1, rate }), factsOf(onPayroll), factsOf(raised)).rate;
  expect([24, 25].map(rateAfter)).toEqual([30, 25]);
  const expenses = withPayCode(aLine(), 7, factsOf(onPayroll));
  expect(refreshed(expenses, factsOf(onPayroll), factsOf(refunded)).rate).toBe(2);
});

it.each([
  ['the pay code', { payCode: 7 }, onPayroll, refunded, 2],
  ['the item', { itemReference: 'GANG' }, paidByItem, paidByItem, 27.4],
])('keeps a typed rate if %s had none before a download', (_, booking, before, after, downloaded) => {
  const rateAfter = (rate: number | null) =>
    refreshed(aLine({ ...booking, rate }), factsOf(before, []), factsOf(after)).rate;
  expect([12.5, null].map(rateAfter)).toEqual([12.5, downloaded]);
});
