/** Random numbers that are the same in every run, so that failures can be reproduced. */
export function seededRandom(seed: number): (sides: number) => number {
  return sides => {
    seed = (seed * 48_271) % 2_147_483_647;
    return Math.floor((seed / 2_147_483_647) * sides);
  };
}
