import type { Rows } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import type { Company } from '../account/company';
import type { RefreshStamp } from '../account/marlo-company.service';
import type { NestedList } from './relay-reply';
import type { StoredKeys } from './stored-keys';

/** A request for data of a company. */
export interface ListRequest {
  /** The name in error messages. */
  readonly name: string;
  readonly endpoint: Endpoint;
  /** What the request holds besides the company. */
  readonly payload?: object;
  /**
   * Custom error texts, based on the back office's message. That is empty if the reply lacks the list. Callers that
   * need more than an error toast use `isQuiet` and catch the `ListRefusal`.
   */
  readonly refusal?: (statusMessage: string) => { title?: string; details?: string };
}

/** A request whose reply contains a list. */
export interface RequestedList extends ListRequest, ReplyList {}

/** A list in a reply. */
export interface ReplyList {
  /** The reply's member that holds the list. */
  readonly member: string;
  /** The lists inside its entries. */
  readonly nested?: readonly NestedList[];
}

/** A list in a reply, and how to store it. */
export interface StoredList<Entry> extends ReplyList {
  /** Converts the entries to rows. Parents come before their children. */
  readonly rows: (entries: readonly Entry[], download: Download) => Promise<DownloadedRows[]>;
}

export interface DownloadedList<Entry> extends ListRequest, StoredList<Entry> {
  /** The field that stores when the list was requested. */
  readonly stamp?: RefreshStamp;
}

/** Several lists of one reply: all of them are stored, or none. */
export interface DownloadedLists extends ListRequest {
  readonly lists: readonly StoredList<never>[];
  readonly stamp?: RefreshStamp;
}

/** The context in which entries are converted to rows. */
export interface Download {
  readonly company: Company;
  readonly askedAt: string;
  /** Loads the keys of stored rows, to look them up by the values of these columns. */
  readonly keysOf: <C extends string>(table: Table<object, C>, rows: Rows, ...columns: C[]) => Promise<StoredKeys>;
}

export interface DownloadedRows<T extends object = object> {
  readonly table: Table<T>;
  /** Read one by one while storing, so a generator can create them without blocking the UI. */
  readonly records: Iterable<Given<T>>;
  /** The stored rows that the list replaces: those missing from it are deleted. By default, none are. */
  readonly replaces?: Rows;
}

export function ofCompany({ uuid }: Company): Rows {
  return { condition: 'companyUuid = ?', values: [uuid] };
}

interface CompanyRecord {
  uuid: string;
  companyUuid: string;
}

/** A record without its lists, which have another format in replies. */
type WithoutLists<T> = Omit<T, { [K in keyof T]: T[K] extends readonly unknown[] ? K : never }[keyof T]>;

interface RecordOptions<Entry> {
  /** Keeps stored records that are missing from the list. */
  readonly keepsOthers?: boolean;
  /** The stored records that the list replaces. By default, all of the company's. */
  readonly among?: Rows;
  /** SQL condition for stored records that stay even if the list lacks them. */
  readonly isInUse?: string;
  readonly children?: readonly Children<Entry>[];
}

/** Stores a list in one table. Records with the same values in these columns keep their key. */
export function recordsMatchedBy<
  T extends CompanyRecord,
  C extends string,
  Entry extends Given<WithoutLists<T>> = Given<T>,
>(
  columns: C | readonly C[],
  table: Table<T, C>,
  { keepsOthers = false, among, isInUse, children = [] }: RecordOptions<Entry> = {},
): StoredList<Entry>['rows'] {
  return async (entries, { company, keysOf }) => {
    const all = among ?? ofCompany(company);
    const names = [columns].flat() as C[];
    const keys = await keysOf(table, all, ...names);
    const records = entries.map(entry => {
      const row = table.write(entry as Given<T>);
      return { ...entry, uuid: keys.take(...names.map(name => row[name])), companyUuid: company.uuid };
    });
    const stored = isInUse ? await withoutUsed(table, all, keys, isInUse, keysOf) : all;
    const families = children.map(({ rowsOf }) => rowsOf(records, { table, stored }, keysOf));
    return [
      { table, records: records as Given<T>[], replaces: keepsOthers ? undefined : stored },
      ...(await Promise.all(families)),
    ];
  };
}

/** Excludes records that are still in use from the rows to replace. `missing` holds the keys that the list lacks. */
export async function withoutUsed(
  table: Table<object>,
  stored: Rows,
  missing: StoredKeys,
  isInUse: string,
  keysOf: Download['keysOf'],
): Promise<Rows> {
  const used = await keysOf(table, { ...stored, condition: `${stored.condition} AND ${isInUse}` });
  const isMissing = new Set(missing.left);
  const kept = used.left.filter(key => isMissing.has(key));
  return {
    condition: `${stored.condition} AND ${table.key} NOT IN (${kept.map(() => '?').join()})`,
    values: [...stored.values, ...kept],
  };
}

/** Child records in the entries of a list. */
interface Children<Entry> {
  readonly rowsOf: (
    parents: readonly (Entry & { uuid: string })[],
    among: { table: Table<CompanyRecord>; stored: Rows },
    keysOf: Download['keysOf'],
  ) => Promise<DownloadedRows>;
}

/**
 * Stores child records in a table of their own, replacing the previous ones. Children with the same parent and the same
 * values in these columns keep their key, if the table has one.
 */
export function childrenMatchedBy<Entry, T extends object, C extends string>(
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
