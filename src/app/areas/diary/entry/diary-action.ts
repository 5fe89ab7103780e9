import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { formatDate, localDay } from '../../../infrastructure/utils/dates';
import type { DiaryEntry } from './diary-entry';

/** The payload of an action. An edit without an id creates a new entry. */
export function generateActionPayload(action: DiaryEntryAction, entry: DiaryEntry) {
  const { id, updatedAt, notes, startDate } = entry;
  const isEdit = action === DiaryEntryAction.edit;
  const sendsNote = isEdit || action === DiaryEntryAction.updateNote;
  return {
    ...(id !== null && { entryID: id, entryRowVersion: updatedAt }),
    entryAction: action,
    ...((id !== null || notes !== null) && { entryNote: sendsNote ? notes : null }),
    entryDate: localDay(startDate),
    entryTime: timeOf(startDate),
    entryDescription: isEdit ? entry.purpose : null,
    entryDurationMins: isEdit ? entry.durationInMinutes : null,
    entryCategory: isEdit ? entry.entryTypeDescription : null,
    entryArrangedFor: isEdit ? entry.arrangedFor : null,
    entryQuoteNumber: isEdit ? entry.quoteNo : null,
    entryCompanyRef: isEdit ? entry.companyRef : null,
    entryCompanyType: isEdit ? entry.companyType : null,
    ...(isEdit && { entryRefNo: entry.refNo }),
  };
}

/** A time without a zone is the back office's own. It may not exist here, on a day when the clocks go forward. */
function timeOf(startDate: string): string {
  return /T(\d\d:\d\d)[\d:.]*$/.exec(startDate)?.[1] ?? formatDate(startDate, 'HH:mm');
}
