import { inject, Service } from '@angular/core';
import { SchemaVersion } from '../../infrastructure/enums/schema-version';
import { MarloDatabaseService } from './marlo-database.service';

@Service()
export class MarloTableBuilderService {
  private readonly database = inject(MarloDatabaseService);

  /** Creates the initial tables of a new database. */
  async createInitialSchema(): Promise<void> {
    if ((await this.database.getSchemaVersion()) >= SchemaVersion.initial) return;
    const { initialStatements } = await import('./schema-updater');
    await this.database.executeTogether(initialStatements);
  }
}
