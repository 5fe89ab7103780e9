/** Rounds to pennies, halves away from zero: 0.125 gives 0.13. But 1.005, stored as slightly less, gives 1.00. */
export function toPennies(value: number): number {
  return Number(value.toFixed(2)) + 0; // adding 0 turns -0 into 0
}

/** The precision of discount percentages. Also removes floating-point errors: 0.3 - 0.1 is 0.19999999999999998. */
export function toFiveDecimals(value: number): number {
  return Number(value.toFixed(5)) + 0;
}
