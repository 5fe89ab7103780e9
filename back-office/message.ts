import type { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import type { BodyOf, Fields } from './body.ts';
import type { Device, Office } from './office.ts';

/** A message as its answer sees it: what was sent, from which device, and what the office knows. */
export interface Question<Body> {
  body: Body;
  /** The signed-in device and its user. */
  device: Device;
  office: Office;
}

export interface Message {
  fields: Fields;
  answer: (question: Question<never>) => object;
  check?: (question: Question<never>) => string[];
}

/** The messages of one area, by their codes. */
export type Area = Partial<Record<Endpoint, Message>>;

/**
 * Declares the fields that a message's body has beside `appVersion`, and how it is answered: with the fields of the
 * reply, or by throwing a `Refusal`. `check` finds what the app should not send though each field is of the right kind.
 */
export function message<F extends Fields>(
  fields: F,
  answer: (question: Question<BodyOf<F>>) => object,
  check?: (question: Question<BodyOf<F>>) => string[],
): Message {
  return { fields, answer, ...(check && { check }) };
}

/** A "no" that the relay leaves to the app to judge: it comes without the relay's own code. */
export function leftToTheApp(statusMessage: string, more: object = {}): object {
  return { DispatchCode: undefined, statusCode: 1, statusMessage, ...more };
}

/** The back office's own "no". */
export class Refusal extends Error {
  readonly statusCode: number;

  constructor(statusMessage: string, statusCode = 1) {
    super(statusMessage);
    this.statusCode = statusCode;
  }
}
