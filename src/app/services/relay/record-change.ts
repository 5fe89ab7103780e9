import { html } from '../../infrastructure/utils/html';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { LostReply, Refusal } from './relay-failure';

/** A change to a record in the back office, and a way to check whether it has been made. */
export interface VerifiableChange<T> {
  /** The payload. If the next change has the same one and this was made after all, nothing is sent again. */
  readonly request: unknown;
  /** Sends the request. Resolves to the changed record. */
  readonly send: () => Promise<T>;
  /** Fetches the record from the back office; undefined if it doesn't exist. Rejects if the request fails. */
  readonly lookUp: () => Promise<T | undefined>;
  /** Whether the fetched record contains the change. Omit it for a deletion, which is done once the record is gone. */
  readonly isAppliedTo?: (found: T) => boolean;
  /**
   * Rejects after a refusal without looking the change up. Set it if finding the change in the record wouldn't prove
   * that this request made it: somebody else may have, or the user earlier.
   */
  readonly isRefusalFinal?: boolean;
}

/** What is known about earlier changes to the same record. Keep it while the user can change the record again. */
export interface ChangeState<T> {
  /** The last change, if its reply was lost and nobody knows yet whether it was made. */
  unconfirmed?: VerifiableChange<T>;
  /** The record as fetched after the last change had failed. */
  found?: T;
}

/** The reply to a change was lost, and looking up the record has failed too. */
export class NotConfirmed extends UserFacingError {
  constructor(lookUpError: unknown) {
    const reason =
      lookUpError instanceof UserFacingError ? html`${lookUpError.title}<br />${lookUpError.details}<br /><br />` : '';
    const advice = html`<strong>You can try again</strong>: it won't be made twice.`;
    super('Not Confirmed', html`${reason}Your change may have been made all the same. ${advice}`);
  }
}

/** Reads the id and the version of a saved record. A reply that lacks them doesn't confirm that it was saved. */
export function savedVersionIn(reply: object, idName: string, versionName: string): { id: number; rowVersion: number } {
  const fields = reply as Record<string, unknown>;
  const [id, rowVersion] = [Number(fields[idName]), Number(fields[versionName])];
  if (!id || !rowVersion)
    throw new LostReply('Server Error', "The server didn't confirm that your changes were saved.");
  return { id, rowVersion };
}

/**
 * Changes a record in the back office. Resolves to the changed record, which can be undefined after a deletion. Rejects
 * with an error that the caller must show. Call it within `MarloDownloadService.invalidateAfter`, which keeps older
 * lists from undoing the change.
 *
 * A request can succeed although it seems to fail: the reply gets lost, or the phone sends the request again by itself,
 * and the second one is refused because the record has a new version by then. So after a failure, the record is looked
 * up before an error is reported. After a lost reply, it is also looked up before the next change, because the back
 * office may have been slow.
 */
export async function changeRecord<T>(change: VerifiableChange<T>, state: ChangeState<T> = {}): Promise<T | undefined> {
  const previous = await confirmPrevious(state, change);
  return previous?.isRepeated ? previous.found : sendChange(change, state);
}

/** Sends a change, and looks it up after a failure. Call `confirmPrevious` first. */
export async function sendChange<T>(change: VerifiableChange<T>, state: ChangeState<T>): Promise<T | undefined> {
  try {
    return await change.send();
  } catch (failure) {
    const isLost = failure instanceof LostReply;
    const mustLookUp = isLost || (failure instanceof Refusal && !change.isRefusalFinal);
    if (!mustLookUp) throw failure;
    if (isLost) state.unconfirmed = change;
    const { isApplied, found } = await checkOutcome(change).catch((error: unknown) => {
      throw isLost ? error : failure;
    });
    if (!isApplied) {
      state.found = found;
      throw failure;
    }
    state.unconfirmed = undefined;
    return found;
  }
}

/**
 * Looks up the previous change if its reply was lost. Returns the record as found if the change was made after all. If
 * the next change `isRepeated`, it needn't be sent. Rejects if the look-up fails.
 */
export async function confirmPrevious<T>(
  state: ChangeState<T>,
  next: VerifiableChange<T>,
): Promise<{ found?: T; isRepeated: boolean } | undefined> {
  const { unconfirmed } = state;
  state.found = undefined;
  if (!unconfirmed) return undefined;
  const { isApplied, found } = await checkOutcome(unconfirmed);
  state.unconfirmed = undefined;
  const isRepeated = JSON.stringify(next.request) === JSON.stringify(unconfirmed.request);
  return isApplied ? { found, isRepeated } : undefined;
}

async function checkOutcome<T>({ lookUp, isAppliedTo }: VerifiableChange<T>) {
  const found = await lookUp().catch((error: unknown) => {
    throw new NotConfirmed(error);
  });
  return { found, isApplied: isAppliedTo ? found !== undefined && isAppliedTo(found) : found === undefined };
}
