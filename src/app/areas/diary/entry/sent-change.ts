import type { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { withChanges } from '../../../infrastructure/utils/changes';
import { readDate } from '../../../infrastructure/utils/dates';
import { generateActionPayload } from './diary-action';
import type { DiaryEntry } from './diary-entry';

/** A sent entry as a diary of the back office has it. A new one has no id yet: it is alike, and was not there before. */
export function findEntry(sent: DiaryEntry, diary: readonly DiaryEntry[], before: readonly DiaryEntry[]) {
  if (sent.id !== null) return diary.find(({ id }) => id === sent.id);
  return diary.find(found => isAlike(found, sent) && !before.some(({ id }) => id === found.id));
}

/** Whether the back office has done what it was sent: the version from before may have said the same. */
export function isSaved(action: DiaryEntryAction, sent: DiaryEntry, found: DiaryEntry): boolean {
  const says = (entry: DiaryEntry) => JSON.stringify(generateActionPayload(action, entry));
  const { id, updatedAt } = sent;
  return id === null || (found.updatedAt !== updatedAt && says(withChanges(found, { updatedAt })) === says(sent));
}

/** Compares only start and purpose, since the back office may reformat other details of a new entry. */
function isAlike(a: DiaryEntry, b: DiaryEntry): boolean {
  const isSameMoment = readDate(a.startDate)?.getTime() === readDate(b.startDate)?.getTime();
  return isSameMoment && a.purpose.trim() === b.purpose.trim();
}
