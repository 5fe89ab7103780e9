export function toPence(amount: number): number {
  return Math.round(amount * 100) / 100;
}
