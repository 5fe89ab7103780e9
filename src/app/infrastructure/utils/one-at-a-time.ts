/** For what a second tap must not start again: while one task runs, any other is left out and gives nothing. */
export function oneAtATime(): <T>(task: () => Promise<T>) => Promise<T | undefined> {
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

/** For what a second tap joins: while the task runs, whoever asks for it waits for the same outcome. */
export function joined<T>(task: () => Promise<T>): () => Promise<T> {
  let run: Promise<T> | undefined;
  return () => (run ??= task().finally(() => (run = undefined)));
}
