/** What the app does, and the fastest way to do it. Both return how many milliseconds they took. */
export interface Comparison {
  readonly ours: () => Promise<number>;
  readonly bare: () => Promise<number>;
}

export async function millisecondsOf(work: () => Promise<unknown>): Promise<number> {
  const started = performance.now();
  await work();
  return performance.now() - started;
}
