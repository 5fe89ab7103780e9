import { Service } from '@angular/core';

export interface HttpReply {
  status: number;
  headers: Record<string, string>;
  /** The body, as text. */
  data: string;
}

/** A request that got no good answer: an HTTP status of 400 or more, or no answer at all (then without status). */
export class HttpFailure extends Error {
  constructor(
    readonly status: number | undefined,
    /** What the server sent along. */
    readonly error: string,
  ) {
    super(error || 'The request failed');
  }
}

@Service()
export class Http {
  /** Sends a JSON body; rejects with an `HttpFailure`. */
  post(url: string, body: object, headers: Record<string, string>): Promise<HttpReply> {
    throw new Error(`Not built yet: ${url}, ${Object.keys(body).length}, ${Object.keys(headers).length}`);
  }
}
