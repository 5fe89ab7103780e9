import { a } from '../../../../testing/records';
import { withChanges } from '../../../infrastructure/utils/changes';
import { Contract } from '../../../services/reference/contract';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { mergeDraft } from '../../../services/relay/edited-record';
import { DiaryEntry, durationOf } from './diary-entry';
import { isOtherCompany, missingFields, withAllDay, withCompanyType, withContract, withStart } from './entry-changes';

const linked = { refNo: '1', quoteNo: 1, companyType: 'C', companyRef: 'OLD', companyName: 'Old' };
const customers = [new PickListItem('NEW', 'NEW - New Homes')];
const contract = (fields: Partial<Contract>) =>
  a(Contract, { contractNumber: '2', accountReference: 'NEW', ...fields });

it.each([
  { name: 'sets its customer', chosen: contract({ quoteNumber: 5 }), quoteNo: 5, refNo: '2', companyRef: 'NEW' },
  { name: 'without a quotation is not linked', chosen: contract({}), quoteNo: 0, refNo: '', companyRef: 'NEW' },
  {
    ...{ name: 'whose customer is not in the list keeps the old one', quoteNo: 5, refNo: '2', companyRef: 'OLD' },
    chosen: contract({ quoteNumber: 5, accountReference: 'GONE' }),
  },
  { name: 'that is cleared also clears the quotation', chosen: undefined, quoteNo: 0, refNo: '', companyRef: 'OLD' },
])('a contract $name', ({ name: _, chosen, ...expected }) => {
  expect(withContract(a(DiaryEntry, linked), chosen, customers)).toMatchObject({ companyType: 'C', ...expected });
});

it('choosing a contract removes a supplier', () => {
  const entry = a(DiaryEntry, { ...linked, companyType: 'O' });
  const gone = withContract(entry, contract({ quoteNumber: 5, accountReference: 'GONE' }), customers);
  expect(gone).toMatchObject({ companyType: 'C', companyRef: '', companyName: '' });
  expect(withCompanyType(entry, 'O')).toBe(entry);
});

it.each([
  { companyRef: 'new', refNo: '2', isOther: false },
  { companyRef: 'new', refNo: '2', quoteNo: 5, isOther: false }, // the contract was stored without its quote number
  { companyRef: '', refNo: '2', isOther: true },
  { companyRef: 'NEW', refNo: '9', isOther: undefined },
  { companyRef: 'NEW', refNo: '', isOther: undefined },
])('company "$companyRef" differs from that of contract "$refNo": $isOther', ({ isOther, ...fields }) => {
  expect(isOtherCompany(a(DiaryEntry, fields), [contract({})])).toBe(isOther);
});

it('an all-day entry stays one when moved, and lasts half an hour once it gets a time', () => {
  const timed = a(DiaryEntry, { startDate: '2026-06-03T09:00:00', duration: durationOf(90) });
  const allDay = withAllDay(timed, true);
  expect(allDay).toMatchObject({ allDay: true, startDate: '2026-06-03T00:00:00' });
  expect(withStart(allDay, new Date('2026-06-05T11:20'))).toMatchObject({
    allDay: true,
    startDate: '2026-06-05T00:00:00',
  });
  expect(withAllDay(allDay, false)).toMatchObject({ allDay: false, durationInMinutes: 30, endTime: '00:30' });
  expect(withStart(timed, new Date('2026-06-05T11:20')).endTime).toBe('12:50');
});

it.each([
  { name: 'picks the same time again', picked: '2026-06-03T09:00', startDate: '2026-06-05T14:00:00', updatedAt: 2 },
  { name: 'moves it to the same time', picked: '2026-06-05T14:00', startDate: '2026-06-05T14:00:00', updatedAt: 2 },
  { name: 'moves it to another time', picked: '2026-06-04T08:00', startDate: '2026-06-04T08:00:00', updatedAt: 1 },
])(
  'if a colleague moves an entry and the user $name, version $updatedAt is sent',
  ({ name: _, picked, ...expected }) => {
    const old = a(DiaryEntry, { startDate: '2026-06-03T09:00:00', updatedAt: 1 });
    const latest = withChanges(old, { startDate: '2026-06-05T14:00:00', updatedAt: 2 });
    const draft = withChanges(withStart(old, new Date(picked)), { notes: 'At the gate' });
    expect(mergeDraft(draft, old, latest)).toMatchObject({ ...expected, notes: 'At the gate' });
  },
);

it('lists missing fields in the order of the form', () => {
  expect(missingFields(a(DiaryEntry, { entryType: 'CUSTOM', purpose: ' ' }))).toEqual([
    'Arranged For',
    'Category',
    'Description',
  ]);
  expect(missingFields(a(DiaryEntry, { arrangedFor: 'a', entryType: 'custom_b', purpose: 'c' }))).toEqual([]);
});
