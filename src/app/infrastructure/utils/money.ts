/*
 * All rounding and comparing of money, hours, quantities and percentages. Computers store most decimal fractions
 * inexactly: 10.3 - 3.1 gives 7.200000000000001, and 8.5 * 34.65 gives 294.52499999999998.
 */

/** Money of orders. Rounds halves away from zero, but 1.005, which is stored as slightly less, gives 1.00. */
export function toPennies(value: number): number {
  return Number(value.toFixed(2)) + 0; // adding 0 turns -0 into 0
}

/** Money as the back office expects it in orders: "12.50". */
export function penniesAsText(value: number): string {
  return toPennies(value).toFixed(2);
}

/** Like `penniesAsText`, but keeps fractions of a penny, which unit prices in the back office may have: "0.385". */
export function priceAsText(price: number): string {
  const exact = withoutNoise(price);
  return toPennies(exact) === exact ? penniesAsText(exact) : String(exact);
}

/** Hours, percentages and money of payroll. Rounds halves up, whether or not they are stored exactly. */
export function roundTo(value: number, decimals = 2): number {
  const factor = 10 ** decimals;
  return Math.round(withoutNoise(value * factor)) / factor + 0;
}

/** Whole pounds or per cent. Rounds halves away from zero. */
export function toWhole(value: number): number {
  return Number(value.toFixed(0)) + 0;
}

/** The precision of quantities and discount percentages. */
export function toFiveDecimals(value: number): number {
  return Number(value.toFixed(5)) + 0;
}

/** Corrects the last digits of a calculated value: 7.200000000000001 gives 7.2, as does 7.199999999999932. */
export function withoutNoise(value: number): number {
  return Number(Number(value.toPrecision(15)).toFixed(8)) + 0;
}

export function sum(values: readonly (number | null)[]): number {
  return values.reduce<number>((total, value) => total + (value ?? 0), 0);
}

/** Compares calculated values: 1 if the first one is greater, -1 if it is smaller, 0 if they are equal. */
export function compare(value: number, other: number): number {
  return Math.sign(toFiveDecimals(value - other)) + 0;
}

/** Reads a figure that may arrive as text, such as "1,234.50". NaN if there is none. */
export function readFigure(value: unknown): number {
  if (typeof value !== 'string') return value === null ? NaN : Number(value);
  if (!value.trim()) return NaN;
  return Number(/^-?\d{1,3}(,\d{3})+(\.\d+)?$/.test(value) ? value.replaceAll(',', '') : value);
}
