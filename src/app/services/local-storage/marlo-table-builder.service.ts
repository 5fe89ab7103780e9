import { inject, Service } from '@angular/core';
import { SchemaVersion } from '../../infrastructure/enums/schema-version';
import { MarloDatabaseService } from './marlo-database.service';
import { initialTables } from './schema-initial-tables';
import { createTables } from './schema-step';

@Service()
export class MarloTableBuilderService {
  private readonly database = inject(MarloDatabaseService);

  /** Makes the first tables of a new database. */
  async createInitialSchema(): Promise<void> {
    if ((await this.database.getSchemaVersion()) >= SchemaVersion.initial) return;
    await this.database.executeTogether([
      ...createTables(initialTables),
      { sql: `PRAGMA user_version = ${SchemaVersion.initial}` },
    ]);
  }
}
