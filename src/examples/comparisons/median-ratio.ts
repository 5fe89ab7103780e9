/** How many times longer one task takes than another. Alternates them and takes the median, to ignore disturbances. */
export async function medianRatio(one: () => Promise<number>, other: () => Promise<number>): Promise<number> {
  const ratios: number[] = [];
  for (let round = 0; round < 11; round++) ratios.push((await one()) / (await other()));
  return median(ratios);
}

export function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!;
}
