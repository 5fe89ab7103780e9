import type { Html } from './html';

/** An error that the user has already been shown, or need not see. Whoever catches it must not show it again. */
export class ReportedError extends Error {
  constructor(
    readonly reason: Html | string,
    options?: ErrorOptions,
  ) {
    super(String(reason), options);
  }
}

/** An error with a title and details for the user. `reason` is for callers that show it in a message of their own. */
export class UserFacingError extends Error {
  constructor(
    readonly title: string,
    readonly details?: Html | string,
    readonly reason: Html | string = details ?? title,
  ) {
    super(String(reason));
  }
}

/** Wraps an error that the user has been shown, so that callers don't show it again. */
export function asReported(error: unknown): ReportedError {
  if (error instanceof ReportedError) return error;
  return new ReportedError(error instanceof UserFacingError ? error.reason : messageOf(error), { cause: error });
}

export function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
