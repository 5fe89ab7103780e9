import { withChanges } from '../../../infrastructure/utils/changes';
import { readDate, startOfDay } from '../../../infrastructure/utils/dates';
import { ciContains, stringEqualsIgnoreCase, stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Contract } from '../../../services/reference/contract';
import type { PickListItem } from '../../../services/reference/pick-list-item';
import { asReceived, type DiaryEntry, durationOf } from './diary-entry';
import { customPrefix } from './entry-type';

/* What else changes in an entry when the user edits a field. */

/** Drops the seconds. All-day entries stay all-day. */
export function withStart(entry: DiaryEntry, start: Date): DiaryEntry {
  return withChanges(entry, { startDate: asReceived(entry.allDay ? startOfDay(start) : start) });
}

export function withAllDay(entry: DiaryEntry, isAllDay: boolean): DiaryEntry {
  const start = readDate(entry.startDate) ?? new Date();
  return withChanges(entry, { startDate: asReceived(startOfDay(start)), duration: durationOf(isAllDay ? 0 : 30) });
}

/** Clears the company: a customer's reference means nothing among suppliers, and vice versa. */
export function withCompanyType(entry: DiaryEntry, companyType: string): DiaryEntry {
  return entry.companyType === companyType
    ? entry
    : withChanges(entry, { companyType, companyRef: '', companyName: '' });
}

/** `offered`: the customers or suppliers, from which the name is taken. */
export function withCompany(entry: DiaryEntry, reference: string, offered: readonly PickListItem[]): DiaryEntry {
  const name = offered.find(({ value }) => value === reference)?.description;
  return withChanges(entry, { companyRef: reference, companyName: name ?? entry.companyName });
}

/** Also selects the contract's customer, if offered. Without a contract or a quote number, the link is removed. */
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

/**
 * The contract that an entry is linked to, if offered. Contracts of different types can have the same number, but not
 * the same quote number. Entries and contracts can lack a quote number: then the contract number is enough.
 */
export function contractOf({ refNo, quoteNo }: DiaryEntry, offered: readonly Contract[]): Contract | undefined {
  const isLinked = ({ contractNumber, quoteNumber }: Contract) =>
    contractNumber === refNo && (!quoteNo || !quoteNumber || quoteNumber === quoteNo);
  return refNo ? offered.find(isLinked) : undefined;
}

/** Whether the entry's customer differs from its contract's; undefined if there is no contract to compare with. */
export function isOtherCompany(entry: DiaryEntry, offered: readonly Contract[]): boolean | undefined {
  const contract = contractOf(entry, offered);
  return contract && !stringEqualsIgnoreCase(entry.companyRef, contract.accountReference);
}

/** The labels of required fields that are empty. */
export function missingFields({ arrangedFor, entryType, purpose }: DiaryEntry): string[] {
  const missing = {
    'Arranged For': stringIsNullOrEmpty(arrangedFor),
    Category: !ciContains(entryType, customPrefix),
    Description: stringIsNullOrEmpty(purpose),
  };
  return Object.entries(missing).flatMap(([name, isMissing]) => (isMissing ? [name] : []));
}
