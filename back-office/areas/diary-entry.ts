export interface DiaryEntry {
  id: number;
  updatedAt: number;
  entryType: string;
  /** Local time, like all dates here: "2026-03-27T09:00:00". */
  startDate: string;
  rawEnd: string | null;
  /** A date whose time of day is the length of the entry: "1970-02-01T01:30:00" is 90 minutes. */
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
