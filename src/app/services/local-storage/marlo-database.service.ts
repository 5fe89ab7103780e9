import { Service } from '@angular/core';
import type { Row, SqlValue, Statement } from '../../infrastructure/classes/sql';

/** The one way to the local database. */
@Service()
export class MarloDatabaseService {
  /** Head of the data URL of a stored photo, without the comma. */
  readonly imageDataFormat = 'data:image/jpeg;base64';

  /** Runs one statement. A failure has been shown to the user when this rejects, with an Error of the engine's words. */
  executeSQL(statement: string, params?: readonly SqlValue[] | SqlValue): Promise<Row[]> {
    throw new Error(`Not built yet: ${statement} ${String(params)}`);
  }

  /** Runs the statements in one transaction; a failure is told once, like that of a single statement. */
  executeTogether(statements: readonly Statement[]): Promise<void> {
    throw new Error(`Not built yet: ${statements.length}`);
  }

  /** The last schema step applied. */
  getSchemaVersion(): Promise<number> {
    throw new Error('Not built yet');
  }

  performSchemaUpgrades(suppressLoader = false): Promise<void> {
    throw new Error(`Not built yet: ${suppressLoader}`);
  }

  /** Empties every table but that of the app settings. */
  trash(): Promise<void> {
    throw new Error('Not built yet');
  }

  /** Gives "" when it fails. */
  encryptToken(token: string | null | undefined): Promise<string> {
    throw new Error(`Not built yet: ${token?.length}`);
  }

  /** Gives "" when it fails. */
  decryptToken(token: string | null | undefined): Promise<string> {
    throw new Error(`Not built yet: ${token?.length}`);
  }
}
