/** Returns a function that runs a task, or skips it (returning undefined) while another one is still running. */
export function skipWhileBusy(): <T>(task: () => Promise<T>) => Promise<T | undefined> {
  let isRunning = false;
  return async task => {
    if (isRunning) return undefined;
    isRunning = true;
    try {
      return await task();
    } finally {
      isRunning = false;
    }
  };
}

/** Wraps a task so that calls made while it is running share its result. */
export function joinWhileBusy<T>(task: () => Promise<T>): () => Promise<T> {
  let run: Promise<T> | undefined;
  return () => (run ??= task().finally(() => (run = undefined)));
}
