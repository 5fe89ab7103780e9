import { DiaryEntryAction } from '../../src/app/infrastructure/enums/diary.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { type BodyOf, day, number, objectOf, oneOf, optional, orNull, text, time } from '../body.ts';
import type { Books } from '../books.ts';
import { type Area, message, Refusal } from '../message.ts';

export interface DiaryEntry {
  id: number;
  updatedAt: number;
  entryType: string;
  /** Local, as all dates here: "2026-03-27T09:00:00". */
  startDate: string;
  rawEnd: string | null;
  /** The time of day is the length. */
  duration: string;
  purpose: string;
  notes: string | null;
  arrangedFor: string;
  companyType: string;
  companyRef: string;
  companyName: string;
  quoteNo: number;
  refNo: string;
  functionType: string;
  entrySourceId: number;
  taskListId: number;
  address1: string;
  address2: string;
  addressTown: string;
  addressCounty: string;
  addressPostCode: string;
}

export interface DiaryColour {
  entryType: string;
  entryColour: string;
}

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

  [Endpoint.getDiaryEntries]: message({ companyId: number }, ({ body, device, office }) => ({
    diaryEntries: office.booksFor(device.user, body.companyId).diary,
  })),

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

/** Gives the id of the entry. */
function perform(sent: Action, books: Books): number {
  if (sent.entryID === undefined) return add(sent, books);
  const entry = books.diary.find(({ id }) => id === sent.entryID);
  if (!entry) throw new Refusal('Comments=This entry is no longer in the diary');
  if (entry.updatedAt !== sent.entryRowVersion)
    throw new Refusal('Comments=This entry has been changed by another user');
  const isCustom = entry.entryType.startsWith('CUSTOM');
  switch (sent.entryAction) {
    case DiaryEntryAction.move:
      if (!isCustom && entry.entryType !== 'MEETING') throw new Refusal('Comments=This entry cannot be moved');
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
  const id = Math.max(0, ...books.diary.map(entry => entry.id)) + 1;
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
    functionType: contract ? 'Q' : '',
    companyType: companyType ?? '',
    companyRef: companyRef ?? '',
    companyName: accounts.find(({ accountReference }) => accountReference === companyRef)?.name ?? '',
  };
}

function startOf({ entryDate, entryTime }: Action): string {
  return `${entryDate}T${entryTime}:00`;
}

export function lengthOf(minutes: number): string {
  const parts = [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0'));
  return `1970-02-01T${parts.join(':')}:00`;
}

export function blankEntry(): DiaryEntry {
  return {
    ...{ id: 0, updatedAt: 1, entryType: '', startDate: '', rawEnd: null, duration: '', purpose: '', notes: null },
    ...{ arrangedFor: '', companyType: '', companyRef: '', companyName: '', quoteNo: 0, refNo: '', functionType: '' },
    ...{ entrySourceId: 0, taskListId: 0, address1: '', address2: '', addressTown: '', addressCounty: '' },
    addressPostCode: '',
  };
}
