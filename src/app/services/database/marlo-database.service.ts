import { inject, Service } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';
import { environment } from '../../../environments/environment';
import type { Row, Rows, SqlValue, Statement } from '../../infrastructure/database/sql';
import { chunks, type Table } from '../../infrastructure/database/table';
import { newestSchemaVersion, SchemaVersion } from '../../infrastructure/enums/schema-version';
import { TableName } from '../../infrastructure/enums/table-name';
import { decrypt, encrypt } from '../../infrastructure/utils/cipher';
import { html, type Html } from '../../infrastructure/utils/html';
import { asReported, type ReportedError } from '../../infrastructure/utils/errors';
import { type Database, DatabaseEngine } from '../../platform/database';
import { Device } from '../../platform/device';
import { MarloAlertService } from '../overlays/marlo-alert.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { SchemaStep } from './schema-step';

/** A new installation runs about a hundred steps, and on phones a transaction takes longer than its statements. */
const stepsPerTransaction = 16;
/** Loaded on demand: only new installations and new versions need them. */
const loadSteps = () => import('./schema-updater');

/** All access to the local database goes through this service. */
@Service()
export class MarloDatabaseService {
  private readonly engine = inject(DatabaseEngine);
  private readonly device = inject(Device);
  private readonly alerts = inject(MarloAlertService);
  private readonly loaders = inject(LoadingController);
  private readonly toasts = inject(MarloToastsService);

  private opened?: Promise<Database>;
  private upgrading?: Promise<void>;

  /** Runs one statement. On failure, shows an error and rejects with a `ReportedError`. */
  async executeSQL(statement: string, params?: readonly SqlValue[] | SqlValue): Promise<Row[]> {
    const database = await this.open();
    console.log(`DATABASE SVC: Executing statement: "${statement}"`); // never log the values: some are secret
    try {
      return await database.execute(statement, [params ?? []].flat());
    } catch (error) {
      throw this.failed(error as Error, statement);
    }
  }

  /** Reads records in the order in which they were inserted. */
  async read<T extends object>(table: Table<T>, rows?: Rows, columns?: string): Promise<T[]> {
    const { sql, values } = table.select(rows, columns);
    return (await this.executeSQL(sql, values)).map(row => table.read(row));
  }

  /** Runs the statements in one transaction. Failures are handled as in `executeSQL`. */
  async executeTogether(statements: readonly Statement[]): Promise<void> {
    if (!statements.length) return;
    const database = await this.open();
    const summary = [...new Set(statements.map(({ sql }) => withoutRows(sql)))].join('; ');
    console.log(`DATABASE SVC: Executing ${statements.length} statements together: "${summary}"`);
    try {
      await database.executeTogether(statements);
    } catch (error) {
      throw this.failed(error as Error, summary);
    }
  }

  /** Returns the space of deleted rows to the device. A failure does no harm, so it is only logged. */
  async compact(): Promise<void> {
    const database = await this.open();
    try {
      await database.execute('VACUUM');
    } catch (error) {
      console.warn('DATABASE SVC: The file keeps its size', error);
    }
  }

  /** The last schema step applied. */
  async getSchemaVersion(): Promise<number> {
    const [row] = await this.executeSQL('PRAGMA user_version');
    return Number(row!['user_version']);
  }

  /** Creates the tables, or brings them up to date. A second call joins the run under way. */
  performSchemaUpgrades(suppressLoader = false): Promise<void> {
    return (this.upgrading ??= this.upgrade(suppressLoader).finally(() => (this.upgrading = undefined)));
  }

  /** Empties every table but that of the app settings. */
  trash(): Promise<void> {
    const tables = Object.values(TableName).filter(table => table !== TableName.appSettings);
    return this.executeTogether(tables.map(table => ({ sql: `DELETE FROM ${table}` })));
  }

  /** Returns "" on failure. */
  encryptToken(token: string | null | undefined): string {
    return this.underPassPhrase(encrypt, token);
  }

  /** Returns "" on failure, for example if the token was encrypted on another device. */
  decryptToken(token: string | null | undefined): string {
    return this.underPassPhrase(decrypt, token);
  }

  private underPassPhrase(cipher: typeof encrypt, token: string | null | undefined): string {
    if (!token) return '';
    try {
      return cipher(token, environment.tokenPassPhrasePrefix + this.device.information().serial);
    } catch {
      return '';
    }
  }

  private async upgrade(suppressLoader: boolean): Promise<void> {
    const version = await this.getSchemaVersion();
    if (version >= newestSchemaVersion) return;
    const { existingColumns, initialStatements, SchemaUpdater } = await loadSteps();
    if (version < SchemaVersion.initial) await this.executeTogether(initialStatements);
    const steps = SchemaUpdater.getOutstandingUpdates(version);
    console.log('DATABASE SVC | Performing Schema Updates...');
    const existing = await this.executeSQL(existingColumns);
    const loader = suppressLoader ? null : await this.loaders.create({ message: 'Upgrading Database...' });
    void loader?.present();
    try {
      let count = 0;
      for (const group of chunks(steps, stepsPerTransaction)) {
        count += group.length;
        if (loader) loader.message = String(html`Performing Schema Upgrade <br /> ${count} of ${steps.length}...`);
        await this.applySteps(group, existing);
      }
    } finally {
      await loader?.dismiss();
    }
  }

  private async applySteps(steps: readonly SchemaStep[], existing: readonly Row[]): Promise<void> {
    const [database, { upgradeStatements }] = await Promise.all([this.open(), loadSteps()]);
    try {
      await database.executeTogether(upgradeStatements(steps, existing));
    } catch (error) {
      if (steps.length === 1) throw this.upgradeFailed(steps[0]!, error as Error);
      // Retry the steps one by one: those before the error are kept, and the user sees which one failed.
      for (const step of steps) await this.applySteps([step], existing);
    }
  }

  private upgradeFailed({ description }: SchemaStep, error: Error): ReportedError {
    const failure = `DATABASE SVC: Transaction failed for upgrade: "${description}"`;
    console.error(failure, error);
    console.error('SCHEMA MANAGER SVC: At least one schema upgrade failed to complete.');
    this.toasts.error('Database Exception', failure);
    this.toasts.error('Schema Upgrade Failed', html`<strong>${description}</strong> - ${error.message}`);
    return asReported(error);
  }

  /** All callers share one attempt to open the database. If it fails, the next statement tries again. */
  private open(): Promise<Database> {
    return (this.opened ??= this.engine.open('brimleydata.db').catch((error: Error) => {
      this.opened = undefined;
      console.error(`DATABASE SVC: ${error.message}`);
      void this.showFailure(error.message, html`${error.message}`);
      throw asReported(error);
    }));
  }

  private failed(error: Error, statement: string): ReportedError {
    console.error(`DATABASE SVC: ${error.message}`);
    console.error(`DATABASE SVC: Exception thrown while executing: ${statement}`);
    void this.showFailure(
      error.message,
      html`<strong>Exception:</strong> <span class="fixed-width-text">${error.message}</span><br><br>
        <strong>Statement:</strong> <span class="fixed-width-text">${withoutRows(statement)}</span>`,
    );
    return asReported(error);
  }

  private async showFailure(failure: string, message: Html): Promise<void> {
    await (await this.loaders.getTop())?.dismiss();
    const text = failure.replace(/<br\s*\/?>/gi, '\n');
    await this.alerts.tellWithCopyButton('Database Error', message, text, 'Database error');
  }
}

/** Removes the values of an insert, which could fill pages, from messages and logs. */
function withoutRows(sql: string): string {
  return sql.split('VALUES', 1)[0]!.trimEnd();
}
