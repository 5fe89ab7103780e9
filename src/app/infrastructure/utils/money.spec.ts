import { compare, readFigure, roundTo, toPennies, withoutNoise } from './money';

it.each([
  { value: 0.125, pennies: 0.13 },
  { value: -0.125, pennies: -0.13 },
  { value: 1.005, pennies: 1 },
  { value: -0.001, pennies: 0 },
])('rounds $value of an order to $pennies', ({ value, pennies }) => {
  expect(toPennies(value)).toBe(pennies);
});

it.each([
  { value: 8.5 * 34.65, decimals: 2, rounded: 294.53 },
  { value: -0.125, decimals: 2, rounded: -0.12 },
  { value: 1.005, decimals: 2, rounded: 1.01 },
  { value: 2.9999999999999996, decimals: 0, rounded: 3 },
  { value: -0.3, decimals: 0, rounded: 0 },
])('rounds $value to $rounded, halves up', ({ value, decimals, rounded }) => {
  expect(roundTo(value, decimals)).toBe(rounded);
});

it('ignores the errors of binary fractions', () => {
  expect([withoutNoise(10.3 - 3.1), withoutNoise(1000.3 - 993.1)]).toEqual([7.2, 7.2]);
  expect(compare(0.1 + 0.2, 0.3)).toBe(0);
  expect(compare(7.2, 10.3 - 3.1)).toBe(0);
  expect(compare(1_000_000.01, 1_000_000)).toBe(1);
  expect(compare(2, 3)).toBe(-1);
});

it('reads numbers that arrive as text, and returns NaN for any other text', () => {
  expect([12.5, '12.50', '1,234.50', '-1,234,567'].map(readFigure)).toEqual([12.5, 12.5, 1234.5, -1_234_567]);
  expect([null, undefined, '', '12,50', 'on request'].map(readFigure)).toEqual(Array(5).fill(NaN));
});
