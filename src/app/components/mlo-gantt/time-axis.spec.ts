import { beginningOf, finestUnit, type GanttRange, spanOf, ticksOf, type TimeUnit, toDays, widthOf } from './time-axis';

const day = (text: string) => toDays(new Date(text));
const told = (days: number) => new Date(Math.round(days * 86_400_000)).toISOString().replace(/Z$/, '');

it.each([
  ['a day of 23 hours', '2026-03-29T00:00', '2026-03-30T00:00', 1],
  ['a day of 25 hours', '2026-10-25T00:00', '2026-10-26T00:00', 1],
  ['half of the day on which the clocks go forward', '2026-03-29T00:00', '2026-03-29T12:00', 0.5],
  ['from winter into summer', '2026-03-01T08:00', '2026-04-01T08:00', 31],
])('measures %s in local time', (_, from, to, days) => {
  expect(day(to) - day(from)).toBe(days);
});

it.each<[TimeUnit, string, string, string]>([
  ['day', '2026-03-29T23:30', '2026-03-29', '2026-03-30'],
  ['week', '2025-03-09T12:00', '2025-03-03', '2025-03-10'],
  ['week', '2025-03-03T00:00', '2025-03-03', '2025-03-10'],
  ['month', '2026-12-31T23:59', '2026-12-01', '2027-01-01'],
  ['year', '2026-07-01T00:00', '2026-01-01', '2027-01-01'],
])('the %s of %s begins on %s, and the next one on %s', (unit, moment, beginning, next) => {
  expect([beginningOf(unit, day(moment)), beginningOf(unit, day(moment), 1)]).toEqual([
    day(`${beginning}T00:00`),
    day(`${next}T00:00`),
  ]);
});

it.each<[TimeUnit, string, string, string]>([
  ['day', '2026-03-27T00:00', '2026-04-02T23:59', 'F S- S- M T W T'],
  ['week', '2025-03-09T00:00', '2025-03-24T00:00', '3rd Mar, 10th Mar, 17th Mar'],
  ['month', '2026-10-25T00:00', '2027-01-01T00:00', 'Oct Nov Dec'],
  ['year', '2025-12-31T00:00', '2026-01-02T00:00', '2025 2026'],
])('names each %s from %s to %s', (unit, from, to, labels) => {
  const ticks = ticksOf(unit, { from: day(from), to: day(to) });
  const names = ticks.map(({ label, isWeekend }) => label + (isWeekend ? '-' : ''));
  expect(names.join(unit === 'week' ? ', ' : ' ')).toBe(labels);
});

it('chooses the finest unit whose labels fit', () => {
  expect([1000 / 7, 1000 / 31, 10, 1100 / 365].map(finestUnit)).toEqual(['day', 'day', 'week', 'month']);
});

describe('the visible range', () => {
  const bar = (from: string, to: string) => ({ from: from ? day(from) : Infinity, to: to ? day(to) : -Infinity });
  const long = [bar('2024-01-10T00:00', '2024-02-01T00:00'), bar('2025-04-01T00:00', '2025-04-20T00:00'), bar('', '')];

  it.each<[GanttRange, ReturnType<typeof bar>[], string, string, number]>([
    ['week', long, '2026-10-19T00:00:00.000', '2026-10-25T23:59:59.999', 1000],
    ['month', long, '2026-10-01T00:00:00.000', '2026-10-31T23:59:59.999', 1000],
    ['year', long, '2026-01-01T00:00:00.000', '2026-12-31T23:59:59.999', 1100],
    ['all', long, '2024-01-10T00:00:00.000', '2025-04-20T00:00:00.000', 1500],
    ['all', [bar('2024-01-10T00:00', '2025-04-09T00:00')], '2024-01-10T00:00:00.000', '2025-04-09T00:00:00.000', 1400],
    ['all', [bar('2026-10-05T00:00', '2026-10-05T00:00')], '2026-10-05T00:00:00.000', '2026-10-06T00:00:00.000', 1000],
    ['all', [bar('2026-10-05T00:00', '')], '2026-10-01T00:00:00.000', '2026-10-31T23:59:59.999', 1000],
  ])('for "%s" with the bars %j is %s to %s, %d pixels wide', (range, bars, from, to, width) => {
    const span = spanOf(range, bars, day('2026-10-25T12:00'));
    expect([told(span.from), told(span.to)]).toEqual([from, to]);
    expect(widthOf(span)).toBe(width);
  });
});
