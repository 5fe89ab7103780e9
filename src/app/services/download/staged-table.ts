import type { SqlValue, Statement } from '../../infrastructure/classes/sql';
import type { Given, Table } from '../../infrastructure/classes/table';

/** Some of a table's rows. */
export interface Rows {
  readonly condition: string;
  readonly values: readonly SqlValue[];
}

/** Where the new rows of a table gather while the app goes on with the old ones. */
export class StagedTable<T extends object> {
  private readonly name: string;

  constructor(private readonly table: Table<T>) {
    this.name = `Downloaded${table.name}`;
  }

  /** Its columns take values as the table's own do. */
  create(): Statement {
    return { sql: `CREATE TEMP TABLE ${this.name} AS SELECT ${this.columnsOf()} FROM ${this.table.name} LIMIT 0` };
  }

  /** As one text: SQLite takes that in twice as fast as values bound one by one. */
  add(records: readonly Given<T>[]): Statement {
    const columns = this.table.columns.map((_, i) => `value ->> ${i}`).join(', ');
    const rows = records.map(record => Object.values(this.table.write(record)));
    return { sql: `INSERT INTO ${this.name} SELECT ${columns} FROM json_each(?)`, values: [JSON.stringify(rows)] };
  }

  /** Deletes those of the rows that are not here. */
  deleteOthers({ condition, values }: Rows): Statement {
    const { name, key } = this.table;
    return {
      sql: `DELETE FROM ${name} WHERE ${condition} AND ${key} NOT IN (SELECT ${key} FROM ${this.name})`,
      values,
    };
  }

  /**
   * Writes what differs. No query of the app sorts, so the rows also take the order of the list: from the first one that
   * something new or moved has come before, all are written again. Children are sorted where they are shown.
   */
  writeChanges(): Statement {
    const { name, key } = this.table;
    const both = `${this.name} AS new LEFT JOIN ${name} AS old ON old.${key} = new.${key}`;
    const place = `lag(ifnull(old.rowid, 1e18), 1, 0) OVER (ORDER BY new.rowid)`;
    const astray = this.table.isOfChildren
      ? `SELECT 1e18`
      : `SELECT ifnull(min(place), 1e18) FROM (SELECT new.rowid AS place, old.rowid AS was, ${place} AS before FROM ${both}) WHERE was < before`;
    return {
      sql: `WITH astray(start) AS (${astray})
        INSERT OR REPLACE INTO ${name} (rowid, ${this.columnsOf()})
        SELECT iif(new.rowid < start, old.rowid, NULL), ${this.columnsOf('new.')} FROM astray, ${both}
        WHERE new.rowid >= start OR (${this.columnsOf('old.')}) IS NOT (${this.columnsOf('new.')})
        ORDER BY new.rowid`,
    };
  }

  drop(): Statement {
    return { sql: `DROP TABLE IF EXISTS ${this.name}` };
  }

  private columnsOf(side = ''): string {
    return this.table.columns.map(column => side + column).join(', ');
  }
}
