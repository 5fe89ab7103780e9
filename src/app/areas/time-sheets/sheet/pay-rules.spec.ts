import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { Employee, PayCode } from '../../../services/reference/employee';
import { canAmendRate, lacksPayCode, rateValid, showRates } from './pay-rules';
import { TimeSheet, TimeSheetLine } from './time-sheet';
import type { LineFacts } from './time-sheet-line-rules';

const [exceptPayRoll, yes, no] = [0, 1, 2] as const;
const codes = [a(PayCode, { payCode: 1, rate: 24 }), a(PayCode, { payCode: 9, rate: 1 })];
const onPayroll = a(Employee, { uuid: 'ben', paymentsAndDeductions: codes });
const selfEmployed = a(Employee, { uuid: 'mick' });

const factsOf = (company: Partial<Company>, employee: Employee | null): LineFacts => ({
  company: a(Company, company),
  employee,
  ...{ itemReferences: [], offeredItems: [], elsewhere: new Map() },
});

it.each([
  { timeSheetsCanAmendRate: yes, employee: onPayroll, payCode: 1, line: true, sheet: true },
  { timeSheetsCanAmendRate: no, employee: selfEmployed, payCode: null, line: false, sheet: false },
  { timeSheetsCanAmendRate: no, employee: onPayroll, payCode: 9, line: true, sheet: false },
  { timeSheetsCanAmendRate: exceptPayRoll, employee: onPayroll, payCode: 1, line: false, sheet: false },
  { timeSheetsCanAmendRate: exceptPayRoll, employee: selfEmployed, payCode: null, line: true, sheet: true },
  { timeSheetsCanAmendRate: exceptPayRoll, employee: null, payCode: null, line: false, sheet: true },
])(
  'shows rates ($timeSheetsCanAmendRate, $employee.uuid, code $payCode): line $line, sheet $sheet',
  ({ timeSheetsCanAmendRate, employee, payCode, line, sheet }) => {
    const company = { timeSheetsCanAmendRate };
    const worked = a(TimeSheetLine, { employeeId: employee?.uuid ?? 'gone', payCode });
    expect(canAmendRate(worked, factsOf(company, employee))).toBe(line);
    const lines = [a(TimeSheetLine, { employeeId: 'mick' }), worked];
    expect(showRates(a(TimeSheet, { lines }), a(Company, company), [onPayroll, selfEmployed])).toBe(sheet);
  },
);

it.each([
  ['a code that the employee has', { payCode: 1 }, {}, onPayroll, { lacks: false, valid: true }],
  ['a payment turned into a deduction', { payCode: 1, paymentType: 'D' }, {}, onPayroll, { lacks: true, valid: true }],
  ['code 0', { payCode: 0 }, {}, onPayroll, { lacks: true, valid: true }],
  ['no codes', {}, {}, selfEmployed, { lacks: false, valid: true }],
  [
    'default rates without one for the employee',
    { rate: 5 },
    { timeSheetsAlwaysUseDefaultRates: true },
    selfEmployed,
    { lacks: false, valid: false },
  ],
  [
    'default rates and a code of the other kind',
    { payCode: 1, paymentType: 'D', rate: 24 },
    { timeSheetsAlwaysUseDefaultRates: true },
    onPayroll,
    { lacks: true, valid: false },
  ],
] as const)('checks pay code and rate for %s', (_, fields, company, employee, { lacks, valid }) => {
  const line = a(TimeSheetLine, fields);
  const facts = factsOf(company, employee);
  expect([lacksPayCode(line, facts), rateValid(line, facts)]).toEqual([lacks, valid]);
});
