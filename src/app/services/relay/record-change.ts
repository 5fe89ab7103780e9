import { html } from '../../infrastructure/utils/html';
import { UserFacingError } from '../../infrastructure/utils/told-error';
import { isRefused, LostAnswer } from './relay-failure';

/** Something that the back office is asked to do with one record. */
export interface RecordChange<T> {
  /** What goes out: the same is not sent again once it turns out to have been done. */
  readonly request: unknown;
  /** Sends it, and gives the record as the back office has it then. */
  readonly send: () => Promise<T>;
  /** The record as the back office has it now, if it is there. Rejects when nobody can say. */
  readonly lookUp: () => Promise<T | undefined>;
  /** Whether that says what was sent, in a newer version than the device knew. None for a record that is to be deleted. */
  readonly isMadeIn?: (found: T) => boolean;
}

/** What `changeRecord` keeps for as long as somebody has a record open. */
export interface OpenRecord<T> {
  /** The last change, if its answer was lost. */
  unanswered?: RecordChange<T>;
  /** The record as such a change has left it: newer than what was opened. */
  known?: T;
}

/** Nobody can say what has become of a change whose answer was lost. */
export class NotConfirmed extends UserFacingError {
  constructor(obstacle: unknown) {
    const reason =
      obstacle instanceof UserFacingError ? html`${obstacle.title}<br />${obstacle.details}<br /><br />` : '';
    const advice = html`<strong>You can try again</strong>: nothing is done twice.`;
    super('Not Confirmed', html`${reason}Your change may have been made all the same. ${advice}`);
  }
}

/**
 * Has the back office change a record, and gives it as it is then; nothing once it is deleted. Rejects with what the user is
 * yet to be told.
 *
 * What looks like a failure need not be one: an answer gets lost, and some phones then send the request again of their own
 * accord, which is refused, as the record has a new version by then. So the record is looked up before anybody hears of it,
 * and after a lost answer once more before anything else is sent, since the back office may have been slow. `changeOf` makes
 * the change from what such a look has found, or from what was opened.
 */
export async function changeRecord<T>(changeOf: (known?: T) => RecordChange<T>, open: OpenRecord<T> = {}) {
  let change = changeOf(open.known);
  const { unanswered } = open;
  if (unanswered) {
    const { isMade, found } = await outcomeOf(unanswered);
    open.unanswered = undefined;
    if (isMade && JSON.stringify(change.request) === JSON.stringify(unanswered.request)) return found;
    if (isMade) change = changeOf((open.known = found));
  }
  try {
    return await change.send();
  } catch (failure) {
    const isLost = failure instanceof LostAnswer;
    if (!isLost && !isRefused(failure)) throw failure; // the back office has not got it
    if (isLost) open.unanswered = change;
    const { isMade, found } = await outcomeOf(change).catch((error: unknown) => {
      throw isLost ? error : failure;
    });
    if (!isMade) throw failure;
    open.unanswered = undefined;
    return found;
  }
}

async function outcomeOf<T>({ lookUp, isMadeIn }: RecordChange<T>) {
  const found = await lookUp().catch((error: unknown) => {
    throw new NotConfirmed(error);
  });
  return { found, isMade: isMadeIn ? found !== undefined && isMadeIn(found) : found === undefined };
}
