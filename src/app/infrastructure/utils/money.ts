/**
 * To whole pennies by the number's exact value, an exact half away from zero: 0.125 becomes 0.13, and 1.005, which lies
 * a little below its name, 1.00.
 */
export function toPennies(value: number): number {
  return Number(value.toFixed(2)) + 0; // never -0, which would be shown as such
}

/** As discount percentages are kept. It also takes off quantities what their arithmetic leaves: 0.3 - 0.1 is 0.19999999999999998. */
export function toFiveDecimals(value: number): number {
  return Number(value.toFixed(5)) + 0;
}
