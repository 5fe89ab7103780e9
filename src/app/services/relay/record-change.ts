import { comparableText } from '../../infrastructure/utils/back-office-texts';
import { changesTo, withChanges } from '../../infrastructure/utils/changes';
import { readDate } from '../../infrastructure/utils/dates';
import { html } from '../../infrastructure/utils/html';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { LostReply, Refusal } from './relay-failure';

/** A change to a record in the back office, and a way to check whether it has been made. */
export interface VerifiableChange<T> {
  /** The record as the user wants it. Set by `changeOfDraft`. */
  readonly draft?: T;
  /** The payload. If the next change has the same one and this was made after all, nothing is sent again. */
  readonly request: unknown;
  /** Sends the request. Resolves to the changed record. */
  readonly send: () => Promise<T>;
  /** Fetches the record from the back office; undefined if it doesn't exist. Rejects if the request fails. */
  readonly lookUp: () => Promise<T | undefined>;
  /** Whether the fetched record contains the change. Omit it for a deletion, which is done once the record is gone. */
  readonly isAppliedTo?: (found: T) => boolean;
  /**
   * Rejects after a refusal without looking the change up. Set it if finding the change in the record wouldn't prove that
   * this request made it: somebody else may have, or the user earlier.
   */
  readonly isRefusalFinal?: boolean;
}

/** What `changeRecord` remembers between attempts, while the user has a record open. */
export interface ChangeState<T> {
  /** The last change, if its reply was lost and nobody knows yet whether it was made. */
  unconfirmed?: VerifiableChange<T>;
  /** What the user's draft is compared with to find their changes: the record as they opened or last saved it. */
  base?: T;
  /** The record as fetched after an unconfirmed change that was made. Later changes are added to it. */
  latest?: T;
  /** The record as fetched after the last change had failed. Somebody else may have changed it. */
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
 * with an error that the caller must show. Call it through `MarloDownloadService`, which keeps older lists from undoing
 * the change.
 *
 * A request can succeed although it seems to fail: the reply gets lost, or the phone sends the request again by itself,
 * and the second one is refused because the record has a new version by then. So after a failure, the record is looked
 * up before an error is reported. After a lost reply, it is also looked up before the next change, because the back
 * office may have been slow. If the record found is newer than the opened one, `state` gets it, and `createChange` is
 * called again.
 */
export async function changeRecord<T>(
  createChange: () => VerifiableChange<T>,
  state: ChangeState<T> = {},
): Promise<T | undefined> {
  let change = createChange();
  state.found = undefined;
  const { unconfirmed } = state;
  if (unconfirmed) {
    const { isApplied, found } = await checkOutcome(unconfirmed);
    state.unconfirmed = undefined;
    if (isApplied && JSON.stringify(change.request) === JSON.stringify(unconfirmed.request)) return found;
    if (isApplied) {
      Object.assign(state, { latest: found, base: unconfirmed.draft });
      change = createChange();
    }
  }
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
 * Returns the function with which `changeRecord` creates the change that saves or deletes a draft. After an unconfirmed
 * change that was made, it repeats on the latest version only what the user has changed since. The rest stays as it was
 * found, since somebody else may have changed it.
 */
export function changeOfDraft<T extends object>(
  draft: T,
  state: ChangeState<T>,
  createChange: (record: T) => VerifiableChange<T>,
): () => VerifiableChange<T> {
  return () => {
    const { base, latest } = state;
    const record = base && latest ? withChanges(latest, changesSince(base, draft)) : draft;
    return { ...createChange(record), draft };
  };
}

/** After a failed change, adds what somebody else has changed to the user's draft, as `withNewVersion` does. */
export function withFoundVersion<T extends object>(draft: T, state: ChangeState<T>, comparable?: (record: T) => T): T {
  const { base, found } = state;
  const updated = base && found ? withNewVersion(draft, base, found, comparable) : draft;
  if (updated !== draft) Object.assign(state, { base: found, latest: undefined });
  return updated;
}

/**
 * Repeats the user's changes on a new version of a record. If somebody else has given one of these fields another value,
 * returns the draft with its old version number, so that the back office keeps refusing it: that value would be
 * overwritten unseen. Compares the records in the form that `comparable` returns.
 */
export function withNewVersion<T extends object>(
  draft: T,
  old: T,
  latest: T,
  comparable = (record: T): T => record,
): T {
  const [before, mine, theirs] = [comparable(old), comparable(draft), comparable(latest)];
  const changed = Object.keys(changesSince(before, mine)) as (keyof T)[];
  const isConflict = changed.some(name => !isSame(theirs[name], before[name]) && !isSame(theirs[name], mine[name]));
  const changes = Object.fromEntries(changed.map(name => [name, draft[name]])) as Partial<T>;
  return isConflict ? draft : withChanges(latest, changes);
}

function changesSince<T extends object>(old: T, draft: T): Partial<T> {
  return changesTo(old, record => void Object.assign(record, draft));
}

/** Ignores how a value is written: a record saved on this device differs in that from the one in the back office. */
function isSame(value: unknown, other: unknown): boolean {
  const [a, b] = [value, other].map(one =>
    typeof one === 'string' ? (readDate(one)?.getTime() ?? comparableText(one)) : one,
  );
  return a === b || (!a && !b);
}

async function checkOutcome<T>({ lookUp, isAppliedTo }: VerifiableChange<T>) {
  const found = await lookUp().catch((error: unknown) => {
    throw new NotConfirmed(error);
  });
  return { found, isApplied: isAppliedTo ? found !== undefined && isAppliedTo(found) : found === undefined };
}
