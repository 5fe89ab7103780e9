import type { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { withComparableTexts } from '../../../infrastructure/utils/back-office-texts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { formatDate } from '../../../infrastructure/utils/dates';
import { generateActionPayload } from './diary-action';
import type { DiaryEntry } from './diary-entry';

/** Finds a sent entry in a download. If it is new and has no id yet, finds a similar one that `before` lacks. */
export function findEntry(sent: DiaryEntry, diary: readonly DiaryEntry[], before: readonly DiaryEntry[]) {
  if (sent.id !== null) return diary.find(({ id }) => id === sent.id);
  return diary.find(found => isAlike(found, sent) && !before.some(({ id }) => id === found.id));
}

/** Whether the back office has saved the entry. Equal content is not enough, as it may not have changed. */
export function isSaved(action: DiaryEntryAction, sent: DiaryEntry, found: DiaryEntry): boolean {
  const { id, updatedAt } = sent;
  const contentOf = (entry: DiaryEntry) =>
    JSON.stringify(generateActionPayload(action, withChanges(withComparableTexts(entry), { updatedAt })));
  return id === null || (found.updatedAt !== updatedAt && contentOf(found) === contentOf(sent));
}

/** Compares only start and purpose, since the back office may reformat other details of a new entry. */
function isAlike(a: DiaryEntry, b: DiaryEntry): boolean {
  // The start is sent without seconds.
  const [start, other] = [a, b].map(({ startDate }) => formatDate(startDate, 'yyyy-MM-dd HH:mm'));
  return start === other && a.purpose.trim() === b.purpose.trim();
}
