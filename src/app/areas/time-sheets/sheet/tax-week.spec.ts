import { calculateWeekNumber, generateDescription } from './tax-week';

it.each([
  ['2024-04-04', 53, '23/24-53'], // this tax year includes 29 February
  ['2024-04-05T23:59:00+01:00', 53, '23/24-53'],
  ['2024-04-05T23:00:00.000Z', 1, '24/25-01'], // midnight in the UK
  ['2024-04-12', 1, '24/25-01'],
  ['2024-04-13', 2, '24/25-02'],
  ['2024-10-31', 30, '24/25-30'], // after the clocks have changed
  ['2024-12-31', 39, '24/25-39'],
  ['2025-04-04', 52, '24/25-52'],
  ['2025-04-05', 53, '24/25-53'],
  ['2009-04-06', 1, '9/10-01'],
])('%s lies in tax week %i, reference %s', (date, week, reference) => {
  expect(calculateWeekNumber(date)).toBe(week);
  expect(generateDescription(date)).toBe(reference);
});

it('has no week without a date', () => expect(calculateWeekNumber('')).toBe(0));
