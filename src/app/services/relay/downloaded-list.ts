import type { Rows } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import type { Company } from '../account/company';
import type { RefreshStamp } from '../account/marlo-company.service';
import type { StoredKeys } from './stored-keys';

/** What the back office is asked for, for a company. */
export interface ListRequest {
  /** What the user knows it as. */
  readonly name: string;
  readonly endpoint: Endpoint;
  /** What the request holds besides the company. */
  readonly payload?: object;
  /**
   * Words of its own for a refusal, from what the back office says. They also serve where the reply lacks the list, which
   * says nothing. Who has more to tell than an error toast asks quietly, and looks for a `Refusal`.
   */
  readonly refusal?: (statusMessage: string) => { readonly title?: string; readonly details?: string };
}

/** A list that the back office has for a company. */
export interface RequestedList extends ListRequest {
  /** The reply's member that holds the list. */
  readonly member: string;
}

/** What becomes of a list that is given out whole, to be stored. */
export interface StoredList<Entry> {
  readonly member: string;
  /** The rows that the entries become: parents before their children. */
  readonly rows: (entries: readonly Entry[], download: Download) => Promise<DownloadedRows[]>;
}

export interface DownloadedList<Entry> extends ListRequest, StoredList<Entry> {
  /** Takes the time at which the list was asked for. */
  readonly stamp?: RefreshStamp;
}

/** Several lists of one reply: all of them are stored, or none. */
export interface DownloadedLists extends ListRequest {
  readonly lists: readonly StoredList<never>[];
  readonly stamp?: RefreshStamp;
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

/** Of a record that holds lists, these come in a form of their own. */
type WithoutLists<T> = Omit<T, { [K in keyof T]: T[K] extends readonly unknown[] ? K : never }[keyof T]>;

interface RecordOptions<Entry> {
  /** Stored records that the list lacks stay. */
  readonly keepsOthers?: boolean;
  /** The stored records that the list stands for, if not all of the company's. */
  readonly among?: Rows;
  readonly children?: readonly Children<Entry>[];
}

/** The rows of a list that fills one table; the back office knows an entry by what these columns hold. */
export function recordsKnownBy<
  T extends CompanyRecord,
  C extends string,
  Entry extends Given<WithoutLists<T>> = Given<T>,
>(
  columns: C | readonly C[],
  table: Table<T, C>,
  { keepsOthers = false, among, children = [] }: RecordOptions<Entry> = {},
): StoredList<Entry>['rows'] {
  return async (entries, { company, keysOf }) => {
    const stored = among ?? ofCompany(company);
    const names = [columns].flat() as C[];
    const keys = await keysOf(table, stored, ...names);
    const records = entries.map(entry => {
      const row = table.write(entry as Given<T>);
      return { ...entry, uuid: keys.take(...names.map(name => row[name])), companyUuid: company.uuid };
    });
    const families = children.map(({ rowsOf }) => rowsOf(records, { table, stored }, keysOf));
    return [
      { table, records: records as Given<T>[], replaces: keepsOthers ? undefined : stored },
      ...(await Promise.all(families)),
    ];
  };
}

/** What the entries of a list hold besides themselves. */
export interface Children<Entry> {
  readonly rowsOf: (
    parents: readonly (Entry & { uuid: string })[],
    among: { table: Table<CompanyRecord>; stored: Rows },
    keysOf: Download['keysOf'],
  ) => Promise<DownloadedRows>;
}

/**
 * Children that stand in a table of their own, where the list's replace those stored. The back office knows one among its
 * siblings by what the columns hold; those of a table without keys are written anew each time.
 */
export function childrenKnownBy<Entry, T extends object, C extends string>(
  columns: readonly C[],
  table: Table<T, C>,
  childrenOf: (entry: Entry) => readonly Given<T>[] | null | undefined,
): Children<Entry> {
  return {
    rowsOf: async (parents, { table: { name, key }, stored }, keysOf) => {
      const parent = table.parentColumn;
      const replaces = {
        condition: `${parent} IN (SELECT ${key} FROM ${name} WHERE ${stored.condition})`,
        values: stored.values,
      };
      const keys = table.hasKey ? await keysOf(table, replaces, parent, ...columns) : undefined;
      const records = parents.flatMap(entry =>
        (childrenOf(entry) ?? []).map(child => {
          const row = table.write(child);
          const own = keys && { [table.key]: keys.take(entry.uuid, ...columns.map(column => row[column])) };
          return table.with(child, { ...own, [parent]: entry.uuid } as Partial<Record<C, string>>);
        }),
      );
      return { table, records, replaces };
    },
  };
}
