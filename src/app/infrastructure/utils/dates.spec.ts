import { formatDate, getTaxYearForDate, timeSince } from './dates';

it('formats in local time with English names and leaves unknown letters', () => {
  expect(formatDate('2024-07-01T23:30:00.000Z', 'EEE, doo MMM yyyy HH:mm')).toBe('Tue, 2oo Jul 2024 00:30');
  expect(formatDate('2024-07-01', 'dd/MM/yyyy')).toBe('01/07/2024');
  expect([undefined, null, '', '5', 'soon', new Date(NaN)].map(none => formatDate(none, 'yyyy'))).toEqual(
    Array(6).fill(''),
  );
});

describe('the time since', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date('2024-03-05T18:00:00Z') }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['2024-03-05T19:00:00Z', 'Just now'],
    ['2024-03-05T17:55:01Z', 'Just now'],
    ['2024-03-05T17:55:00Z', '5 minutes ago'],
    ['2024-03-05T17:00:01Z', '59 minutes ago'],
    ['2024-03-05T17:00:00Z', 'An hour ago'],
    ['2024-03-05T16:00:01Z', 'An hour ago'],
    ['2024-03-05T16:00:00Z', '2 hours ago'],
    ['2024-03-05T12:00:01Z', '5 hours ago'],
    ['2024-03-05T12:00:00Z', '05/03/2024 12:00'],
    ['', '(unknown)'],
  ])('%s is "%s"', (since, expected) => {
    expect(timeSince(since, 'dd/MM/yyyy')).toBe(expected);
  });
});

it('begins the tax year on 6 April', () => {
  const years = ['2024-01-01', '2024-04-05', '2024-04-06', '2024-12-31'].map(day =>
    getTaxYearForDate(new Date(`${day}T12:00`)),
  );
  expect(years).toEqual([2023, 2023, 2024, 2024]);
});
