import type { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import type { Office } from './office.ts';

/** A request as the app sent it. */
export interface ReceivedRequest {
  /** The request's code, also for the requests that have an address of their own. */
  endpoint: Endpoint;
  path: string;
  headers: Record<string, string | string[] | undefined>;
  body: Record<string, unknown>;
}

/** The back office's own "no": a status other than 0 with its message. */
export class Refusal extends Error {
  readonly statusCode: number;

  constructor(message: string, statusCode = 1) {
    super(message);
    this.statusCode = statusCode;
  }
}

/** Answers one kind of message: gives the reply's own fields, or throws a `Refusal`. */
export type Answer = (request: ReceivedRequest, office: Office) => object;

/** The messages of one area, by their codes. */
export type Area = Partial<Record<Endpoint, Answer>>;
