import type { Rows, Statement } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';

/** A temporary table that collects the new rows of a table while the app still uses the old ones. */
export class StagedTable<T extends object> {
  private readonly name: string;

  constructor(private readonly table: Table<T>) {
    this.name = `Downloaded${table.name}`;
  }

  /** Copies the column types of the real table. */
  create(): Statement {
    return { sql: `CREATE TEMP TABLE ${this.name} AS SELECT ${this.columnsOf()} FROM ${this.table.name} LIMIT 0` };
  }

  add(records: readonly Given<T>[]): Statement {
    return this.table.insertAsText(records, this.name);
  }

  /** Deletes the given rows unless they are in this table. Without a primary key, deletes all of them. */
  deleteOthers({ condition, values }: Rows): Statement {
    const { name, key, hasKey } = this.table;
    const isNotHere = hasKey ? `AND ${key} NOT IN (SELECT ${key} FROM ${this.name})` : '';
    return { sql: `DELETE FROM ${name} WHERE ${condition} ${isNotHere}`, values };
  }

  /**
   * Writes what differs. Queries return rows in the order in which they were inserted, so the rows, or the children of
   * each parent, must be in the order of the list: all rows after a new or moved one are written again.
   */
  writeChanges(): Statement {
    const { name, key, hasKey, isOfChildren } = this.table;
    if (!hasKey) {
      const columns = this.columnsOf();
      return { sql: `INSERT INTO ${name} (${columns}) SELECT ${columns} FROM ${this.name} ORDER BY rowid` };
    }
    const both = `${this.name} AS new LEFT JOIN ${name} AS old ON old.${key} = new.${key}`;
    const family = isOfChildren ? `new.${this.table.parentColumn}` : `''`;
    // `before` is the old place of the row above. A new row has none and counts as the last, so those below it move.
    return {
      sql: `WITH
        placed AS (
          SELECT new.rowid AS place, ${family} AS family, old.rowid AS was,
            lag(ifnull(old.rowid, 1e18), 1, 0) OVER (PARTITION BY ${family} ORDER BY new.rowid) AS before
          FROM ${both}
        ),
        astray AS (SELECT family, min(place) AS start FROM placed WHERE was < before GROUP BY family)
        INSERT OR REPLACE INTO ${name} (rowid, ${this.columnsOf()})
        SELECT iif(new.rowid >= astray.start, NULL, old.rowid), ${this.columnsOf('new.')}
        FROM ${both} LEFT JOIN astray ON astray.family = ${family}
        WHERE new.rowid >= astray.start OR (${this.columnsOf('old.')}) IS NOT (${this.columnsOf('new.')})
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
