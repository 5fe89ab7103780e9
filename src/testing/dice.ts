/** The same throws in every run: a failure comes back. */
export function diceOf(seed: number): (sides: number) => number {
  return sides => {
    seed = (seed * 48_271) % 2_147_483_647;
    return Math.floor((seed / 2_147_483_647) * sides);
  };
}
