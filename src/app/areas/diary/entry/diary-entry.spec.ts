import { a } from '../../../../testing/records';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { generateActionPayload } from './diary-action';
import { DiaryEntry, diaryEntryTable, durationOf } from './diary-entry';
import { entryTypeIsMovable } from './entry-type';
import { newEntry } from './new-entry';

it.each([
  { startDate: '2026-06-03T09:00:00', minutes: 90, endTime: '10:30' },
  { startDate: '2026-06-03T23:00:00', minutes: 120, endTime: '01:00' },
  { startDate: '2026-06-03T09:00:00', minutes: 0, endTime: '09:00' },
  { startDate: '2026-06-03T00:00:00', minutes: 30, endTime: '00:30' },
  { startDate: '2026-06-03T00:00:00', minutes: 0, endTime: '', allDay: true },
  // The clocks go from 01:00 to 02:00 that night, and from 02:00 to 01:00 in October.
  { startDate: '2026-03-29T00:30:00', minutes: 60, endTime: '02:30' },
  { startDate: '2026-10-25T00:30:00', minutes: 60, endTime: '01:30' },
])('$minutes minutes from $startDate end at "$endTime"', ({ startDate, minutes, endTime, allDay = false }) => {
  const entry = a(DiaryEntry, { startDate, duration: durationOf(minutes) });
  expect(entry).toMatchObject({ durationInMinutes: minutes, endTime, allDay });
});

it('reads a duration that is dated on a day on which the clocks skip its time', () => {
  expect(diaryEntryTable.read({ duration: '2026-03-29T01:15:00' }).durationInMinutes).toBe(75);
});

it('has no end without a duration or a start', () => {
  expect(a(DiaryEntry, { startDate: '2026-06-03T09:00:00' })).toMatchObject({ endDate: null, allDay: false });
  expect(a(DiaryEntry, { duration: durationOf(30) })).toMatchObject({ endDate: null, allDay: false });
});

it.each([
  { startDate: '2026-06-03T09:00:00', duration: durationOf(60), now: '2026-06-03T09:59', isPast: false },
  { startDate: '2026-06-03T09:00:00', duration: durationOf(60), now: '2026-06-03T10:01', isPast: true },
  { startDate: '2026-06-03T09:00:00', duration: '', now: '2026-07-01T00:00', isPast: false },
  { startDate: '2026-06-03T00:00:00', duration: durationOf(0), now: '2026-06-03T23:59', isPast: false },
  { startDate: '2026-06-03T00:00:00', duration: durationOf(0), now: '2026-06-04T00:00', isPast: true },
])('at $now, an entry from $startDate is over: $isPast', ({ now, isPast, ...entry }) => {
  expect(a(DiaryEntry, entry).isPast(new Date(now))).toBe(isPast);
});

it.each([
  { entryType: 'CUSTOM_Site visit', isCustom: true, isMovable: true, entryTypeDescription: 'Site visit' },
  { entryType: 'custom_call', isCustom: true, isMovable: true, entryTypeDescription: 'custom_call' },
  { entryType: 'CUSTOM', isCustom: true, isMovable: true, entryTypeDescription: 'CUSTOM' },
  { entryType: 'Meeting', isCustom: false, isMovable: true, entryTypeDescription: 'Meeting' },
  { entryType: 'CSCS', isCustom: false, isMovable: false, entryTypeDescription: 'CSCS' },
  { entryType: '', isCustom: false, isMovable: false, entryTypeDescription: '' },
])('reads description and permissions from the entry type "$entryType"', ({ isMovable, ...known }) => {
  expect(a(DiaryEntry, { entryType: known.entryType })).toMatchObject(known);
  expect(entryTypeIsMovable(known.entryType)).toBe(isMovable);
});

it('escapes markup in the notes, and joins the lines of the address', () => {
  const entry = a(DiaryEntry, {
    notes: 'Kitchen <b>\r\ndoor',
    address1: '1 Mill Lane',
    address2: ' ',
    addressTown: 'Otley',
  });
  expect(String(entry.notesHTML)).toBe('Kitchen &lt;b&gt;<br><br>door');
  expect(entry.addressJoined).toBe('1 Mill Lane, Otley');
});

describe('builds the request', () => {
  const stored = a(DiaryEntry, {
    ...{
      id: 7,
      updatedAt: 3,
      startDate: '2026-06-03T08:00:00.000Z',
      duration: durationOf(45),
      purpose: 'Look',
      notes: 'a',
    },
    ...{
      entryType: 'CUSTOM_Call',
      arrangedFor: 'ANN',
      quoteNo: 1042,
      refNo: '1042',
      companyRef: 'AB',
      companyType: 'C',
    },
  });
  const known = { entryID: 7, entryRowVersion: 3 };
  const when = { entryDate: '2026-06-03', entryTime: '09:00' };
  const nothing = {
    ...{ entryDescription: null, entryDurationMins: null, entryCategory: null, entryArrangedFor: null },
    ...{ entryQuoteNumber: null, entryCompanyRef: null, entryCompanyType: null },
  };

  it.each([
    {
      name: 'for a move',
      action: DiaryEntryAction.move,
      sent: { ...known, entryAction: 0, entryNote: null, ...when, ...nothing },
    },
    {
      name: 'for a note',
      action: DiaryEntryAction.updateNote,
      sent: { ...known, entryAction: 1, entryNote: 'a', ...when, ...nothing },
    },
    {
      name: 'for a removal',
      action: DiaryEntryAction.delete,
      sent: { ...known, entryAction: 3, entryNote: null, ...when, ...nothing },
    },
    {
      name: 'for an edit',
      action: DiaryEntryAction.edit,
      sent: {
        ...{ ...known, entryAction: 2, entryNote: 'a', ...when, entryDescription: 'Look', entryDurationMins: 45 },
        ...{ entryCategory: 'Call', entryArrangedFor: 'ANN', entryQuoteNumber: 1042, entryCompanyRef: 'AB' },
        ...{ entryCompanyType: 'C', entryRefNo: '1042' },
      },
    },
  ])('$name', ({ action, sent }) => {
    const payload = JSON.stringify(generateActionPayload(action, stored));
    expect(payload).toBe(JSON.stringify(sent));
  });

  it('with the time that the back office gave, even if the clocks skip it on that day', () => {
    const entry = a(DiaryEntry, { ...stored, startDate: '2027-03-28T01:30:00' });
    const sent = { entryDate: '2027-03-28', entryTime: '01:30' };
    expect(generateActionPayload(DiaryEntryAction.edit, entry)).toMatchObject(sent);
  });

  it('for a new entry', () => {
    const entry = newEntry({ arrangedFor: 'ann', entryType: 'CUSTOM_Call' }, new Date(2026, 5, 3, 23, 45));
    expect(generateActionPayload(DiaryEntryAction.edit, entry)).toEqual({
      ...{ entryAction: 2, entryDate: '2026-06-04', entryTime: '00:00', entryDescription: '', entryDurationMins: 30 },
      ...{
        entryCategory: 'Call',
        entryArrangedFor: 'ann',
        entryQuoteNumber: 0,
        entryCompanyRef: '',
        entryCompanyType: '',
      },
      entryRefNo: '',
    });
  });
});

it.each([
  ['10:10', '10:30'],
  ['10:29', '10:30'],
  ['10:30', '11:00'],
])('starts an entry created at %s at the next half hour, %s', (now, start) => {
  const { startDate } = newEntry({}, new Date(`2026-06-03T${now}:20`));
  expect(startDate).toBe(new Date(`2026-06-03T${start}`).toISOString());
});
