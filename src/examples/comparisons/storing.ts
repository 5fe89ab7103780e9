import { inject } from '@angular/core';
import type { SqlValue } from '../../app/infrastructure/database/sql';
import { type Kind, Table } from '../../app/infrastructure/database/table';
import { uuid } from '../../app/infrastructure/utils/uuid';
import { Company } from '../../app/services/account/company';
import { MarloCompanyService } from '../../app/services/account/marlo-company.service';
import { MarloDatabaseService } from '../../app/services/database/marlo-database.service';
import { ofCompany } from '../../app/services/relay/downloaded-list';
import { ListStore } from '../../app/services/relay/list-store';
import { BareWrites } from './bare-writes';
import { type Comparison, millisecondsOf } from './comparison';

const name = 'Measured';
const fields = ['uuid', 'companyUuid', ...Array.from({ length: 23 }, (_, i) => `field${i}`)];
const types = fields.map((field, i) => `${field} ${i % 2 ? 'INTEGER' : 'TEXT'}`);
const definition = `CREATE TABLE ${name} (${types.join(', ')}, PRIMARY KEY (uuid))`;

const asItIs: Kind<SqlValue> = { read: value => value, write: value => value };
const table = new Table<Record<string, SqlValue>>(
  name,
  () => ({}),
  column => Object.fromEntries(fields.map(field => [field, column(field, asItIs)])),
);

/** Stores a downloaded list of 10,000 records, as the app does with every list. */
export function storing(): Comparison {
  const database = inject(MarloDatabaseService);
  const lists = inject(ListStore);
  const bareWrites = new BareWrites();
  const company = new Company();
  inject(MarloCompanyService).setCurrentCompany(company);

  const values = (row: number) => fields.map((_, i) => (i % 2 ? row * i * 0.25 : `Value ${i} of ${row}`));
  const rows = Array.from({ length: 10_000 }, (_, row) => [uuid(), company.uuid, ...values(row).slice(2)]);
  const records = rows.map(row => Object.fromEntries(fields.map((field, i) => [field, row[i]!])));

  return {
    ours: async () => {
      await database.executeSQL(`DROP TABLE IF EXISTS ${name}`);
      await database.executeSQL(definition);
      const list = { table, records, replaces: ofCompany(company) };
      return millisecondsOf(() => lists.store(company, {}, () => Promise.resolve([list])));
    },
    bare: () => bareWrites.write({ name, definition, rows }),
  };
}
