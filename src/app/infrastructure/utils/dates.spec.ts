import { DateDisplayFormat } from '../enums/date-display-format';
import { daysBetween, formatDate, timeSince, toUkTime, weekdaysBetween } from './dates';

it('formats in local time with English names and leaves unknown letters', () => {
  expect(formatDate('2024-07-01T23:30:00.000Z', 'EEE, doo MMM yyyy HH:mm')).toBe('Tue, 2oo Jul 2024 00:30');
  expect(formatDate('2024-07-01', 'dd/MM/yyyy')).toBe('01/07/2024');
  expect([undefined, null, '', '5', 'soon', new Date(NaN)].map(none => formatDate(none, 'yyyy'))).toEqual(
    Array(6).fill(''),
  );
});

it('formats dates in all ways that a user can choose', () => {
  expect(Object.values(DateDisplayFormat).map(format => formatDate('2026-12-19', format))).toEqual([
    '19/12/2026',
    'Sat, 19 Dec 2026',
    '19-12-2026',
    'Sat Dec 19, 2026',
    '19 Dec 2026',
    '12/19/2026',
    '12-19-2026',
    '20261219',
    '2026-12-19',
    '2026/12/19',
  ]);
});

it.each([
  // 31 March 2024 had 23 hours and 27 October 2024 had 25. 5 May 2023 was a Friday.
  ['2024-03-29', '2024-04-01', 3, 1],
  ['2024-10-26T23:30:00Z', '2024-10-28', 1, 0],
  ['2023-05-05', '2023-05-08', 3, 1],
  ['2023-05-08', '2023-05-05', -3, -1],
  ['2023-05-07', '2023-05-05', -2, 0],
  ['2023-05-06', '2023-05-06T22:00:00Z', 0, 0],
  ['2023-05-01', '2024-05-01', 366, 262],
  ['1969-12-25', '1970-01-05', 11, 7],
])('from %s to %s it is %i days, %i of them weekdays', (from, to, days, weekdays) => {
  expect([daysBetween(from, to), weekdaysBetween(from, to)]).toEqual([days, weekdays]);
});

it.each([
  ['Europe/London', '2026-06-30T23:00:00.000Z', '2026-06-30T23:00:00.000Z'],
  ['Europe/Paris', '2026-06-30T22:00:00.000Z', '2026-06-30T23:00:00.000Z'],
  ['Europe/Paris', '2026-12-14T23:00:00.000Z', '2026-12-15T00:00:00.000Z'],
  ['America/New_York', '2026-03-29T04:00:00.000Z', '2026-03-29T00:00:00.000Z'], // the UK's clocks change on that day
  ['Europe/Paris', '2026-12-15T00:00:00', '2026-12-15T00:00:00'],
])('in %s, sends %s as %s', (timeZone, picked, sent) => {
  vi.stubEnv('TZ', timeZone);
  const converted = toUkTime(picked);
  vi.unstubAllEnvs();
  expect(converted).toBe(sent);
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
