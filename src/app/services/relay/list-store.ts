import { inject, Service } from '@angular/core';
import type { Row, Statement } from '../../infrastructure/database/sql';
import type { Given } from '../../infrastructure/database/table';
import { oneAfterAnother } from '../../infrastructure/utils/concurrency';
import type { Company } from '../account/company';
import { MarloCompanyService, type RefreshStamps } from '../account/marlo-company.service';
import { MarloDatabaseService } from '../database/marlo-database.service';
import type { Download, DownloadedRows } from './downloaded-list';
import { StagedTable } from './staged-table';
import { StoredKeys } from './stored-keys';

/** Small enough that neither the UI nor other statements are noticeably delayed. */
const recordsPerStep = 250;
const keysPerStep = 2000;

/** Replaces stored rows with downloaded ones in a single transaction. */
@Service()
export class ListStore {
  private readonly database = inject(MarloDatabaseService);
  private readonly companies = inject(MarloCompanyService);

  /** Stores one list at a time: some share tables, and each must find the keys that the previous one has created. */
  readonly enqueue = oneAfterAnother();

  store(company: Company, stamps: RefreshStamps, makeRows: (keysOf: Download['keysOf']) => Promise<DownloadedRows[]>) {
    return this.enqueue(async () => this.replace(company, stamps, await makeRows(this.keysOf)));
  }

  private readonly keysOf: Download['keysOf'] = async (table, { condition, values }, ...names) => {
    const keys = new StoredKeys();
    const columns = ['rowid AS place', `${table.key} AS key`, ...names].join(', ');
    const sql = `SELECT ${columns} FROM ${table.name} WHERE ${condition} AND rowid > ? ORDER BY rowid LIMIT ${keysPerStep}`;
    let rows: Row[] = [];
    do {
      rows = await this.database.executeSQL(sql, [...values, rows.at(-1)?.['place'] ?? 0]);
      keys.add(rows, names);
    } while (rows.length === keysPerStep);
    return keys;
  };

  private async replace(company: Company, stamps: RefreshStamps, lists: readonly DownloadedRows[]): Promise<void> {
    const staged = lists.map(({ table, records, replaces }) => ({ table: new StagedTable(table), records, replaces }));
    try {
      // If the storage was full, the tables of an earlier download may be left over.
      await this.database.executeTogether(staged.flatMap(({ table }) => [table.drop(), table.create()]));
      for (const { table, records } of staged) await this.stage(table, records);
      await this.companies.storeDownload(company, stamps, [
        // Delete children first: they are found through their parents.
        ...staged.toReversed().flatMap(({ table, replaces }) => (replaces ? [table.deleteOthers(replaces)] : [])),
        ...staged.map(({ table }) => table.writeChanges()),
      ]);
    } finally {
      for (const { table } of staged) await this.run(table.drop());
    }
  }

  private async stage<T extends object>(table: StagedTable<T>, records: Iterable<Given<T>>): Promise<void> {
    let step: Given<T>[] = [];
    for (const record of records) {
      step.push(record);
      if (step.length < recordsPerStep) continue;
      await this.run(table.add(step));
      step = [];
    }
    if (step.length) await this.run(table.add(step));
  }

  private async run({ sql, values }: Statement): Promise<void> {
    await this.database.executeSQL(sql, values);
  }
}
