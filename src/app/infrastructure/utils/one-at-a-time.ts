/** For what a second tap must not start again: while one task runs, any other is left out. */
export function oneAtATime(): (task: () => Promise<void>) => Promise<void> {
  let isRunning = false;
  return async task => {
    if (isRunning) return;
    isRunning = true;
    try {
      await task();
    } finally {
      isRunning = false;
    }
  };
}
