import type { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import type { BodyOf, Fields } from './body.ts';
import type { Device, Office } from './office.ts';

/** What a message handler receives: the body, the signed-in device, and the back office with its data. */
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
 * Declares a message: the fields of its body besides `appVersion`, and a handler that returns the fields of its reply
 * or throws a `Refusal`. `check` finds mistakes of the app that the types of the fields can't rule out.
 */
export function message<F extends Fields>(
  fields: F,
  answer: (question: Question<BodyOf<F>>) => object,
  check?: (question: Question<BodyOf<F>>) => string[],
): Message {
  return { fields, answer, ...(check && { check }) };
}

/** Lists the faults that were found: `{ 'no lines': true, 'no reference': false }` gives `['no lines']`. */
export function trueKeys(findings: Record<string, boolean>): string[] {
  return Object.keys(findings).filter(finding => findings[finding]);
}

/**
 * Finds numbers that the back office has assigned to a record and that the app changes or omits when it saves the
 * record. Ignores outdated versions of the record, which are refused anyway.
 */
export function lostNumbers<N extends string>(
  sent: Record<N | 'rowVersion', number | null>,
  stored: Record<N | 'rowVersion', number | null> | undefined,
  ...names: N[]
): string[] {
  if (stored?.rowVersion !== sent.rowVersion) return [];
  const lost = names.filter(name => stored[name] && sent[name] !== stored[name]);
  return lost.map(name => `${name} is ${sent[name]} instead of ${stored[name]}`);
}

/** A refusal without the `DispatchCode` of other replies, so the app has to check `statusCode` itself. */
export function bareRefusal(statusMessage: string, more: object = {}): object {
  return { DispatchCode: undefined, statusCode: 1, statusMessage, ...more };
}

/** Thrown when the back office refuses a message. */
export class Refusal extends Error {
  readonly statusCode: number;

  constructor(statusMessage: string, statusCode = 1) {
    super(statusMessage);
    this.statusCode = statusCode;
  }
}
