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

/**
 * Runs a task if the work takes long, for example to show the stored list meanwhile. The default delay is longer than a
 * download takes on a good connection.
 */
export function ifSlow<T>(work: Promise<T>, task: () => Promise<void>, delay = 3000): Promise<T> {
  const timer = setTimeout(() => void task(), delay);
  return work.finally(() => clearTimeout(timer));
}

/** Wraps a task so that calls made while it is running share its result. */
export function joinWhileBusy<T>(task: () => Promise<T>): () => Promise<T> {
  let run: Promise<T> | undefined;
  return () => (run ??= task().finally(() => (run = undefined)));
}

/**
 * Returns a function that runs tasks one after the other, in the order of the calls, even if one fails. The caller gets
 * the error. If the caller ignores it, the app's error handler shows it.
 */
export function oneAfterAnother(): <T>(task: () => T | Promise<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return async task => {
    const run = last.then(task);
    last = run.catch(() => undefined); // the next task starts all the same
    return run; // the caller gets a new promise: errors of `run` itself count as handled and would not be reported
  };
}
