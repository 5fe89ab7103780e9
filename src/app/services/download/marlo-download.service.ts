import { Service } from '@angular/core';
import type { Company } from '../../infrastructure/classes/company';
import type { SqlValue } from '../../infrastructure/classes/sql';
import type { Table } from '../../infrastructure/classes/table';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import type { RefreshStamp } from '../company/marlo-company.service';

/** A list that the back office gives out whole, company by company. */
export interface DownloadedList<Entry> {
  readonly endpoint: Endpoint;
  /** What the request holds besides the company. */
  readonly payload?: object;
  /** The reply's member that holds the list. */
  readonly member: string;
  /** What the user is told went wrong when the back office refuses. */
  readonly refusal: string;
  readonly stamp: RefreshStamp;
  /** The rows that the entries become, table by table, with the keys of those already stored. */
  readonly rows: (entries: readonly Entry[], company: Company) => Promise<DownloadedRows[]>;
}

export interface DownloadedRows<T extends object = object> {
  readonly table: Table<T>;
  /** Made one by one while they are stored, so that a long list never holds up the screen. */
  readonly records: Iterable<T>;
  /** The stored rows that the list stands for: those that it lacks are deleted. Without a condition none is. */
  readonly replaces?: { readonly condition: string; readonly values: readonly SqlValue[] };
}

/** The one road of downloaded lists: all of a list is stored with its stamp, or nothing. */
@Service()
export class MarloDownloadService {
  /**
   * Downloads a list of the current company and stores it. A second request for the same list joins the one under way.
   * Rejects when it could not be had or another company is current by then; the user has been told what they need to know.
   */
  download<Entry>(_list: DownloadedList<Entry>): Promise<void> {
    throw new Error('Not built yet');
  }
}
