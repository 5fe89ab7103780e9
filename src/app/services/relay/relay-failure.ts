import { DispatchCode, HttpStatusCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { removeBrimleyErrorFormatting } from '../../infrastructure/utils/back-office-texts';
import { html, type Html, linesAsHtml } from '../../infrastructure/utils/html';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { HttpFailure, type HttpReply } from '../../platform/http';
import { fieldsOf } from './relay-reply';

/** Why a request failed: `text` for the error log and the caller, the rest for the user. */
export interface RelayFailure {
  title: string;
  text: Html | string;
  details: Html | string;
  /** The request may have been carried out anyway. */
  isLostReply?: boolean;
}

/** No reply arrived. The request may or may not have been carried out. */
export class LostReply extends UserFacingError {}

/** A refusal by the back office that the relay client lets pass, because the reply has no `DispatchCode`. */
export class Refusal extends UserFacingError {}

const relayErrors = new Map<number, Html>([
  [
    DispatchCode.fatalException,
    html`1 - Fatal. The message processor threw an exception. <br /><br />Please contact Support.`,
  ],
  [
    DispatchCode.noSuchRequestId,
    html`2 - No message processor handles the requested message type. <br /><br />Please contact Support.`,
  ],
  [
    DispatchCode.invalidUserIdFormat,
    html`3 - Couldn't convert the user ID provided to the correct format. <br /><br />Please contact Support.`,
  ],
]);

const errorDescriptions = new Map<number, Html>([
  [HttpStatusCode.badRequest, html`The Relay didn't understand the request. <br /><br />Please contact Support.`],
  [HttpStatusCode.unauthorised, html`Invalid token provided. <br /><br />Try logging in again.`],
  [HttpStatusCode.forbidden, html`It looks like this device has been disabled. <br /><br />Try logging in again.`],
  [
    HttpStatusCode.timeout,
    html`The request timed out. <br /><br />The server did not respond in a reasonable amount of time.`,
  ],
  [HttpStatusCode.misdirected, html`The Relay misdirected the request. <br /><br />Try logging in again.`],
  [
    HttpStatusCode.serviceUnavailable,
    html`Couldn't reach Brimley. <br /><br />The service may be temporarily down for maintenance.`,
  ],
]);

const serverError = 'Server Error';

/** Whether a request failed because the back office refused it. */
export function isRefused(error: unknown): boolean {
  return error instanceof UserFacingError && error.title === serverError;
}

export const offline: RelayFailure = {
  title: 'Offline',
  text: 'No network connection',
  details: "There doesn't seem to be a usable network connection.",
};

/** Some servers send megabytes of text with an error. That would freeze the UI and fill the error log. */
const longestText = 2000;

/** The error if the relay or the back office refused the request. Callers must check replies without `DispatchCode`. */
export function refusalIn(reply: HttpReply): RelayFailure | undefined {
  const { DispatchCode: dispatchCode, statusCode, statusMessage } = fieldsOf(reply);
  if (dispatchCode == null) return undefined;
  const relayError = relayErrors.get(dispatchCode);
  if (relayError) return { title: 'Relay Error', text: relayError, details: relayError };
  if (dispatchCode === DispatchCode.success && statusCode === RelayResponseStatusCode.success) return undefined;
  const text = String(statusMessage ?? '').slice(0, longestText);
  const said = linesAsHtml(removeBrimleyErrorFormatting(text));
  return {
    title: serverError,
    text,
    details: html`<strong>The server said:</strong> <span class="fixed-width-text">${said}</span>`,
  };
}

/** Time-outs and gateway errors: the back office may have received the request, but its reply did not arrive. */
const uncertainStatuses: readonly number[] = [408, 502, 504];

/** Returns the error for a request that got no valid reply. */
export function communicationFailure(error: unknown): RelayFailure {
  const title = 'Communication Error';
  const unknown = 'An unknown error occurred.';
  if (!(error instanceof HttpFailure) || !error.status)
    return { title, text: unknown, details: unknown, isLostReply: true };

  const { status } = error;
  const isLostReply = uncertainStatuses.includes(status);
  const sent = error.error.slice(0, longestText);
  // Proxies send an HTML page, which is no use to the user.
  if (!sent || sent.trimStart().startsWith('<')) {
    const details = html`${status} - ${errorDescriptions.get(status)}`;
    return { title, text: details, details, isLostReply };
  }
  const advice = status === HttpStatusCode.unauthorised ? ' Try logging in again.' : '';
  const text = `${status} - ${valueIn(sent)}${advice}`;
  return { title, text, details: text, isLostReply };
}

/** Extracts "No." from `{"Message":"No."}`. Returns text without a colon unchanged. */
function valueIn(error: string): string {
  const colon = error.indexOf(':');
  return colon < 0 ? error : error.slice(colon).replace(/[:"'{}]/g, '');
}

/** Error details with the back office's own message. */
export function serverErrorDetails(statusMessage: string | null | undefined): Html {
  return html`<strong>Server Error:</strong> ${statusMessage || 'An unknown error occurred.'}`;
}

/** Extracts the readable part of a `statusMessage`. */
export function decipher(statusMessage: string | null | undefined): string | Html {
  if (!statusMessage) return 'Request was not handled by Relay.';
  return wordsIn(String(statusMessage).slice(0, longestText));
}

function wordsIn(statusMessage: string): string | Html {
  const lines = statusMessage.split(/\r?\n/);
  const comment = lines.find(line => line.includes('Comments='));
  if (comment !== undefined) return comment.replace('Comments=', '');

  const parts = statusMessage.split('String=');
  const said = (parts.find(part => part !== '') ?? statusMessage.replace('String=', ''))
    .replace(/\r?\n/, '. ')
    .replace(/[\r\n]/g, '');
  if (said.includes('Native error')) return said.slice(0, said.indexOf('Native error'));
  if (said.toLowerCase().includes('the currently logged on user has insufficient rights to update the database'))
    return html`The Brimley Server is part way through a database upgrade. <br /> <br />Please try again later.`;
  return said;
}
