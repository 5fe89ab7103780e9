import { DiaryEntryAction } from '../../src/app/infrastructure/enums/diary.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { type BodyOf, day, number, objectOf, oneOf, optional, orNull, text, time } from '../body.ts';
import type { Books } from '../books.ts';
import { type Area, message, Refusal } from '../message.ts';
import { typeLetterOf } from './contracts.ts';
import { blankEntry, type DiaryEntry, lengthOf } from './diary-entry.ts';
import { removeTask, sourceEntries } from './diary-sources.ts';

const action = {
  entryID: optional(number),
  entryRowVersion: optional(number),
  entryAction: oneOf(DiaryEntryAction),
  entryNote: optional(orNull(text)),
  entryDate: day,
  entryTime: time,
  entryDescription: orNull(text),
  entryDurationMins: orNull(number),
  entryCategory: orNull(text),
  entryArrangedFor: orNull(text),
  entryQuoteNumber: orNull(number),
  entryCompanyRef: orNull(text),
  entryCompanyType: orNull(text),
  entryRefNo: optional(text),
};
type Action = BodyOf<typeof action>;

export const diaryArea: Area = {
  [Endpoint.getDiaryColors]: message({ companyId: number }, ({ body, device, office }) => ({
    diaryEntriesColours: office.booksFor(device.user, body.companyId).diaryColours,
  })),

  [Endpoint.getDiaryEntries]: message({ companyId: number }, ({ body, device: { user }, office }) => {
    const books = office.booksFor(user, body.companyId);
    return { diaryEntries: [...books.diary, ...sourceEntries(books, user.settings.staffReference)] };
  }),

  [Endpoint.diaryPerformAction]: message(
    { companyId: number, action: objectOf(action) },
    ({ body, device, office }) => ({ entryId: perform(body.action, office.booksFor(device.user, body.companyId)) }),
    ({ body: { action: sent } }) => {
      const isEdit = sent.entryAction === DiaryEntryAction.edit;
      const details = Object.entries(sent).filter(([name]) => detailsOfEdit.has(name));
      return [
        ...(isEdit === 'entryRefNo' in sent ? [] : ['entryRefNo belongs to an edit']),
        ...(isEdit || sent.entryID !== undefined ? [] : ['only an edit can make a new entry']),
        ...details.flatMap(([name, value]) => (isEdit === (value !== null) ? [] : [`${name} is ${String(value)}`])),
      ];
    },
  ),
};

const detailsOfEdit = new Set(
  Object.keys(action).filter(name => /Description|DurationMins|Category|ArrangedFor|QuoteNumber|Company/.test(name)),
);

/** Returns the id of the entry. */
function perform(sent: Action, books: Books): number {
  if (sent.entryID === undefined) return add(sent, books);
  if (sent.entryAction === DiaryEntryAction.delete && removeTask(sent.entryID, books)) return sent.entryID;
  const entry = books.diary.find(({ id }) => id === sent.entryID);
  if (!entry) throw new Refusal('Comments=This entry is no longer in the diary');
  if (entry.updatedAt !== sent.entryRowVersion)
    throw new Refusal('Comments=This entry has been changed by another user');
  const isCustom = entry.entryType.startsWith('CUSTOM');
  switch (sent.entryAction) {
    case DiaryEntryAction.move:
      if (!isCustom && entry.entryType.toUpperCase() !== 'MEETING')
        throw new Refusal('Comments=This entry cannot be moved');
      entry.startDate = startOf(sent);
      break;
    case DiaryEntryAction.updateNote:
      entry.notes = sent.entryNote ?? null;
      break;
    case DiaryEntryAction.edit:
      if (!isCustom) throw new Refusal('Comments=Only custom entries can be edited');
      Object.assign(entry, fieldsOf(sent, books));
      break;
    case DiaryEntryAction.delete:
      books.diary.splice(books.diary.indexOf(entry), 1);
  }
  entry.updatedAt++;
  return entry.id;
}

function add(sent: Action, books: Books): number {
  const id = ++books.lastDiaryEntryId;
  books.diary.push({ ...blankEntry(), id, ...fieldsOf(sent, books) });
  return id;
}

function fieldsOf(sent: Action, { contracts, customers, suppliers }: Books): Partial<DiaryEntry> {
  const { entryCompanyType: companyType, entryCompanyRef: companyRef, entryQuoteNumber: quoteNo } = sent;
  const accounts = companyType === 'O' ? suppliers : customers;
  const contract = contracts.find(({ quoteNumber }) => !!quoteNo && quoteNumber === quoteNo);
  return {
    startDate: startOf(sent),
    duration: lengthOf(sent.entryDurationMins ?? 0),
    purpose: sent.entryDescription ?? '',
    notes: sent.entryNote ?? null,
    entryType: `CUSTOM_${sent.entryCategory}`,
    arrangedFor: sent.entryArrangedFor ?? '',
    quoteNo: quoteNo ?? 0,
    refNo: sent.entryRefNo ?? '',
    functionType: contract ? typeLetterOf(contract) : '',
    companyType: companyType ?? '',
    companyRef: companyRef ?? '',
    companyName: accounts.find(({ accountReference }) => accountReference === companyRef)?.name ?? '',
  };
}

function startOf({ entryDate, entryTime }: Action): string {
  return `${entryDate}T${entryTime}:00`;
}
