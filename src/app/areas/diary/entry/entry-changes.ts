import { withChanges } from '../../../infrastructure/utils/changes';
import { readDate } from '../../../infrastructure/utils/dates';
import { stringEqualsIgnoreCase, stringIncludes, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Contract } from '../../../services/reference/contract';
import type { PickListItem } from '../../../services/reference/pick-list-item';
import { type DiaryEntry, durationOf } from './diary-entry';
import { customPrefix } from './entry-type';

/* What follows from a change that the user makes to an entry. */

export function startOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate());
}

/** At a whole minute. An entry that takes all day goes on doing so on its new day. */
export function withStart(entry: DiaryEntry, start: Date): DiaryEntry {
  const moment = entry.allDay ? startOfDay(start) : new Date(start);
  moment.setSeconds(0, 0);
  return withChanges(entry, { startDate: moment.toISOString() });
}

export function withAllDay(entry: DiaryEntry, isAllDay: boolean): DiaryEntry {
  const start = readDate(entry.startDate) ?? new Date();
  return withChanges(entry, { startDate: startOfDay(start).toISOString(), duration: durationOf(isAllDay ? 0 : 30) });
}

/** A reference means another company in the other list. */
export function withCompanyType(entry: DiaryEntry, companyType: string): DiaryEntry {
  return entry.companyType === companyType
    ? entry
    : withChanges(entry, { companyType, companyRef: '', companyName: '' });
}

/** By the reference, from the customers or suppliers that are offered. */
export function withCompany(entry: DiaryEntry, reference: string, offered: readonly PickListItem[]): DiaryEntry {
  const name = offered.find(({ value }) => value === reference)?.description;
  return withChanges(entry, { companyRef: reference, companyName: name ?? entry.companyName });
}

/** With the contract's customer, if that is offered. A contract that has no quotation can't be linked, and none unlinks. */
export function withContract(
  entry: DiaryEntry,
  contract: Contract | undefined,
  customers: readonly PickListItem[],
): DiaryEntry {
  if (!contract) return withChanges(entry, { refNo: '', quoteNo: 0 });
  const { contractNumber, quoteNumber, accountReference } = contract;
  const linked = withChanges(withCompanyType(entry, 'C'), {
    refNo: quoteNumber ? contractNumber : '',
    quoteNo: quoteNumber ?? 0,
  });
  const isOffered = customers.some(({ value }) => value === accountReference);
  return isOffered ? withCompany(linked, accountReference, customers) : linked;
}

/** Whether the entry names another customer than its contract; undefined when there is none to compare with. */
export function isOtherCompany({ refNo, companyRef }: DiaryEntry, offered: readonly Contract[]): boolean | undefined {
  const contract = refNo ? offered.find(({ contractNumber }) => contractNumber === refNo) : undefined;
  return contract && !stringEqualsIgnoreCase(companyRef, contract.accountReference);
}

/** What an entry can't be saved without, by the names on the screen. */
export function missingFields({ arrangedFor, entryType, purpose }: DiaryEntry): string[] {
  const missing = {
    'Arranged For': stringIsNullOrEmpty(arrangedFor),
    Category: !stringIncludes(entryType, customPrefix),
    Description: stringIsNullOrEmpty(purpose),
  };
  return Object.entries(missing).flatMap(([name, isMissing]) => (isMissing ? [name] : []));
}
