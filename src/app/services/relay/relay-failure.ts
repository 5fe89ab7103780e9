import { DispatchCode, HttpStatusCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { removeBrimleyErrorFormatting } from '../../infrastructure/utils/back-office-texts';
import { html, type Html, linesAsHtml } from '../../infrastructure/utils/html';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { HttpFailure } from '../../platform/http';
import type { RelayReply } from './relay-reply';

/** No reply arrived, or an empty one. The request may or may not have been carried out. */
export class LostReply extends UserFacingError {}

/** The back office refused the request. */
export class Refusal extends UserFacingError {}

/** The back office refused a request for a list. */
export class ListRefusal extends Refusal {}

/** The reply to a request for a list has no list, or an unreadable one. */
export class UnreadableList extends ListRefusal {}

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

const serverFault = html`The server couldn't answer. <br /><br />Please try again later, or contact Support.`;

export function offline(): UserFacingError {
  const details = "There doesn't seem to be a usable network connection.";
  return new UserFacingError('Offline', details, 'No network connection');
}

/** Some servers send megabytes of text with an error. That would freeze the UI and fill the error log. */
const longestText = 2000;

/** The error if the relay or the back office refused the request. Callers must check replies without `DispatchCode`. */
export function refusalIn(reply: RelayReply): UserFacingError | undefined {
  const { DispatchCode: dispatchCode, statusCode, statusMessage } = reply;
  if (dispatchCode == null) return undefined;
  const relayError = relayErrors.get(dispatchCode);
  if (relayError) return new UserFacingError('Relay Error', relayError);
  if (dispatchCode === DispatchCode.success && statusCode === RelayResponseStatusCode.success) return undefined;
  const text = String(statusMessage ?? '').slice(0, longestText);
  const said = linesAsHtml(removeBrimleyErrorFormatting(text));
  const details = text
    ? html`<strong>The server said:</strong> <span class="fixed-width-text">${said}</span>`
    : "The server didn't say why.";
  return unsuccessful(reply, details, text || undefined);
}

/** The error for a reply that reports no success. Without a status and a message, the reply counts as lost. */
export function unsuccessful(
  { statusCode, statusMessage }: Pick<RelayReply, 'statusCode' | 'statusMessage'>,
  details: Html | string,
  reason = details,
): UserFacingError {
  const Failure = statusCode == null && !statusMessage ? LostReply : Refusal;
  return new Failure('Server Error', details, reason);
}

/** Time-outs and gateway errors: the back office may have received the request, but its reply did not arrive. */
const uncertainStatuses: readonly number[] = [408, 502, 504];

/** Returns the error for a request that got no valid reply. */
export function communicationFailure(error: unknown): UserFacingError {
  const title = 'Communication Error';
  if (!(error instanceof HttpFailure) || !error.status) return new LostReply(title, 'An unknown error occurred.');

  const { status } = error;
  const Failure = uncertainStatuses.includes(status) ? LostReply : UserFacingError;
  const said = serverMessageIn(error);
  if (!said) return new Failure(title, html`${status} - ${errorDescriptions.get(status) ?? serverFault}`);
  const advice = status === HttpStatusCode.unauthorised ? ' Try logging in again.' : '';
  return new Failure(title, `${status} - ${said}${advice}`);
}

/** Extracts "No." from `{"Message":"No."}`. Returns text without a colon unchanged. */
function serverMessageIn({ error }: HttpFailure): string {
  const sent = error.slice(0, longestText).trim();
  const said = sent.includes(':') ? sent.slice(sent.indexOf(':')).replace(/[:"'{}]/g, '') : sent;
  // Proxies send an HTML page, which is no use to the user.
  return sent.startsWith('<') || !/\w/.test(said) ? '' : said;
}

/** Error details with the back office's own message. */
export function serverErrorDetails(statusMessage: string | null | undefined): Html {
  return html`<strong>Server Error:</strong> ${statusMessage ? decipher(statusMessage) : 'An unknown error occurred.'}`;
}

/** Converts an error text of the back office to a message for the user. */
export function decipherErrorMessage(statusMessage: string | null | undefined, skipServerLabel = false): Html {
  const said = decipher(statusMessage);
  if (said === '') return html`The server didn't return any more information`;
  return skipServerLabel ? html`${said}` : html`<strong>The request failed because:</strong> ${said}`;
}

/** Extracts the readable part of a `statusMessage`. */
function decipher(statusMessage: string | null | undefined): string | Html {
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
