import { comparableText } from '../../infrastructure/utils/back-office-texts';
import { changesTo, withChanges } from '../../infrastructure/utils/changes';
import { readDate } from '../../infrastructure/utils/dates';
import { type ChangeState, confirmPrevious, sendChange, type VerifiableChange } from './record-change';

/**
 * The record in an open editor. The back office only accepts changes to the latest version, and somebody else may save
 * a new one while the editor is open. So after a failure, the user's changes are repeated on the version found.
 *
 * `comparable` returns a record in the form in which two versions with the same content are equal, whatever the back
 * office rounds, reformats or assigns.
 */
export class EditedRecord<T extends object> {
  private readonly state: ChangeState<T> = {};
  /**
   * The version that the user is changing, as it is in the back office and as the editor shows it. They only differ
   * after a lost reply, when the change was made after all.
   */
  private version?: { readonly stored: T; readonly shown: T };
  /** The draft last sent. */
  private sent?: T;

  /** `versionName`: the field with the version, by which the back office recognises outdated changes. */
  constructor(
    private readonly versionName: keyof T,
    private readonly comparable = (record: T): T => record,
  ) {}

  /**
   * Call it when the user begins to edit a record that the back office already has. Don't call it for a new one: what a
   * look-up finds can be somebody else's, and `update` would mix the two.
   */
  open(record: T): void {
    this.version = { stored: record, shown: record };
  }

  /** Saves or deletes the user's draft, like `changeRecord`. */
  async change(draft: T, createChange: (record: T) => VerifiableChange<T>): Promise<T | undefined> {
    const previous = await confirmPrevious(this.state, createChange(this.rebase(draft)));
    if (previous?.isRepeated) return previous.found;
    // The previous change was made after all, so the next one must be based on the version found.
    if (previous) this.version = previous.found && { stored: previous.found, shown: this.sent! };
    this.sent = draft;
    return sendChange(createChange(this.rebase(draft)), this.state);
  }

  /** Returns the draft to show after a failed change. It contains what somebody else has changed meanwhile. */
  update(draft: T): T {
    const { found } = this.state;
    if (!this.version || !found) return draft;
    const updated = mergeDraft(draft, this.version.shown, found, this.comparable);
    if (updated !== draft) this.open(found);
    return updated;
  }

  /** Nobody knows whether the last change was made. */
  get isUnconfirmed(): boolean {
    return !!this.state.unconfirmed;
  }

  /** The latest known version in the back office. */
  get stored(): T | undefined {
    return this.state.found ?? this.version?.stored;
  }

  /**
   * Applies the user's changes to the stored version: somebody else may have changed other fields. The newer version
   * number counts, since the editor can show a later version than the one it began with.
   */
  private rebase(draft: T): T {
    if (!this.version) return draft;
    const { stored, shown } = this.version;
    const newest = Math.max(...[stored, draft].map(record => Number(record[this.versionName] ?? 0)));
    return withChanges(stored, { ...changesSince(shown, draft), [this.versionName]: newest });
  }
}

/**
 * Repeats the user's changes on a new version of a record. If somebody else has given one of these fields another
 * value, returns the draft with its old version number, so that the back office keeps refusing it: that value would be
 * overwritten unseen.
 */
export function mergeDraft<T extends object>(draft: T, old: T, latest: T, comparable = (record: T): T => record): T {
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
