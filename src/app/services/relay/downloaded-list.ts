import type { Rows } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import type { Company } from '../account/company';
import type { RefreshStamp } from '../account/marlo-company.service';
import type { StoredKeys } from './stored-keys';

/** A list that the back office has for a company. */
export interface RequestedList {
  /** What the user knows it as. */
  readonly name: string;
  readonly endpoint: Endpoint;
  /** What the request holds besides the company. */
  readonly payload?: object;
  /** The reply's member that holds the list. */
  readonly member: string;
  /** What the user should know besides when the back office refuses, from what it says itself. */
  readonly explain?: (statusMessage: string) => string | undefined;
}

/** One that is given out whole, to be stored. */
export interface DownloadedList<Entry> extends RequestedList {
  /** Takes the time at which the list was asked for. */
  readonly stamp?: RefreshStamp;
  /** The rows that the entries become: parents before their children. */
  readonly rows: (entries: readonly Entry[], download: Download) => Promise<DownloadedRows[]>;
}

/** What is known when the rows are made. */
export interface Download {
  readonly company: Company;
  readonly askedAt: string;
  /** The keys of stored rows, to be found by what these columns hold. */
  readonly keysOf: <C extends string>(table: Table<object, C>, rows: Rows, ...columns: C[]) => Promise<StoredKeys>;
}

export interface DownloadedRows<T extends object = object> {
  readonly table: Table<T>;
  /** Taken one by one while they are stored: what makes them on the way never holds up the screen. */
  readonly records: Iterable<Given<T>>;
  /** The stored rows that the list stands for: those that it lacks are deleted. Without this none is. */
  readonly replaces?: Rows;
}

export function ofCompany({ uuid }: Company): Rows {
  return { condition: 'companyUuid = ?', values: [uuid] };
}

interface CompanyRecord {
  uuid: string;
  companyUuid: string;
}

/** The rows of a list that fills one table; the back office knows an entry by what that column holds. */
export function recordsKnownBy<T extends CompanyRecord, C extends string>(
  column: C,
  table: Table<T, C>,
  { keepsOthers = false } = {},
): DownloadedList<Given<T>>['rows'] {
  return async (entries, { company, keysOf }) => {
    const stored = ofCompany(company);
    const keys = await keysOf(table, stored, column);
    const records = entries.map(entry => ({
      ...entry,
      uuid: keys.take(table.write(entry)[column]),
      companyUuid: company.uuid,
    }));
    return [{ table, records, replaces: keepsOthers ? undefined : stored }];
  };
}
