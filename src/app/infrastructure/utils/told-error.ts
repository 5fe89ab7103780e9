import type { Html } from './html';

/** What went wrong, of which the user has been told, or needs no telling: whoever ends its way says nothing more. */
export class ToldError extends Error {
  /** The message may be markup of the app's own. */
  constructor(
    readonly reason: Html | string,
    options?: ErrorOptions,
  ) {
    super(String(reason), options);
  }
}

/** What went wrong, with the words for the user, who is yet to read them. The reason is for whoever finds words of its own. */
export class UntoldError extends Error {
  constructor(
    readonly title: string,
    readonly details?: Html | string,
    readonly reason: Html | string = details ?? title,
  ) {
    super(String(reason));
  }
}

/** For whoever has told the user of an error and passes it on. */
export function asTold(error: unknown): ToldError {
  if (error instanceof ToldError) return error;
  return new ToldError(error instanceof UntoldError ? error.reason : messageOf(error), { cause: error });
}

export function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
