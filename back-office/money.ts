/*
 * The practice back office calculates in whole pence. It doesn't use the app's code, so that it notices if the app is a
 * penny out.
 */

/** An order's amount in whole pence. Rounds the value as it is stored: 1.005, which is slightly less, gives 100. */
export function toPence(pounds: number | string): number {
  return Math.round(Number(Number(pounds).toFixed(2)) * 100);
}

export function roundToPence(pounds: number): number {
  return toPence(pounds) / 100;
}

/** Adds hours or quantities, and rounds the sum to 5 decimals: 0.7 + 0.1 would otherwise be 0.7999999999999999. */
export function add(quantity: number | null | undefined, more: number): number {
  return Number(((quantity ?? 0) + more).toFixed(5));
}

/**
 * Wages in whole pence, with half a penny rounded up. Calculates with integers, because floating-point errors could
 * turn half a penny into slightly less. Hours are first rounded to 8 decimals, such as 0.83333333 for 50 minutes;
 * `maxLoss` is the most that this can take off the wages.
 */
export function wagesInPence(hours: number, rate: number): number {
  const [scale, penny] = [8, 10n ** 14n];
  const digitsOf = (figure: number) => BigInt(figure.toFixed(scale).replace('.', ''));
  const maxLoss = digitsOf(Math.abs(rate));
  const roundedUp = digitsOf(hours) * digitsOf(rate) + penny / 2n + maxLoss;
  return Number(roundedUp / penny) - (roundedUp % penny < 0n ? 1 : 0);
}
