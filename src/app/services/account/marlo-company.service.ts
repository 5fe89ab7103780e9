import { computed, inject, Service, signal } from '@angular/core';
import type { Statement } from '../../infrastructure/database/sql';
import { BrimleyServerVersion } from '../../infrastructure/enums/brimley-server-version';
import { BudgetWarningsValue } from '../../infrastructure/enums/company-parameters';
import { TableName } from '../../infrastructure/enums/table-name';
import { changesTo, withChanges } from '../../infrastructure/utils/changes';
import { asReported, ReportedError, UserFacingError } from '../../infrastructure/utils/errors';
import { settingsNotSaved } from '../app/app-settings';
import { MarloAppService } from '../app/marlo-app.service';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { BrimleyVersion, isVersionXGreaterThanOrEqualToVersionY, unknownVersion } from './brimley-version';
import { Company, type CompanyEntry, companyTable, lineTypeTable } from './company';
import type { Identity } from './identity';

/** The fields that hold the time when a list was last downloaded. */
export type RefreshStamp = Extract<keyof Company, `${string}Refreshed`>;
export type RefreshStamps = Partial<Pick<Company, RefreshStamp>>;

/** The stored companies, the current one, and what its back office supports. */
@Service()
export class MarloCompanyService {
  private readonly database = inject(MarloDatabaseService);
  private readonly app = inject(MarloAppService);
  private readonly toasts = inject(MarloToastsService);

  private readonly known = signal<readonly Company[]>([]);
  private readonly current = signal<Company | undefined>(undefined);
  private readonly version = signal(unknownVersion);

  readonly companies = this.known.asReadonly();
  readonly currentCompany = this.current.asReadonly();

  readonly showBudgetWarningsPurchaseOrders = computed(
    () => this.current()?.showBudgetWarnings !== BudgetWarningsValue.none,
  );
  readonly showBudgetWarningsTimeSheets = computed(
    () => (this.current()?.showBudgetWarnings ?? BudgetWarningsValue.all) === BudgetWarningsValue.all,
  );

  /** Sets the stored companies, and selects the one remembered in the settings, if it is still stored. */
  init(identity: Identity | null, companies: readonly Company[]): void {
    if (identity) this.version.set(identity.instanceVersion);
    this.known.set(companies);
    this.current.set(companies.find(({ uuid }) => uuid === this.app.appSettings().selectedCompanyUuid));
  }

  /** Makes the company current, also in the settings. The caller must save these to keep the choice. */
  setCurrentCompany(company: Company): void {
    this.current.set(company);
    this.app.editAppSettings(settings => {
      settings.selectedCompanyUuid = company.uuid;
    });
  }

  /**
   * Makes the company with this back-office id current. The home page restores the user's own choice when it is next
   * opened. Returns false if no such company is stored.
   */
  setCurrentCompanyById(id: number): boolean {
    const company = this.known().find(known => known.id === id);
    if (company) this.current.set(company);
    return !!company;
  }

  setInstanceVersion(version: string): void {
    if (this.current()) this.version.set(version);
  }

  /** Whether there is a current company and its back office is new enough for the feature. */
  serverSupports(feature: keyof typeof BrimleyServerVersion): boolean {
    const version = BrimleyVersion.fromVersionString(this.version());
    const minimum = BrimleyVersion.fromVersionString(BrimleyServerVersion[feature]);
    return !!this.current() && isVersionXGreaterThanOrEqualToVersionY(version, minimum);
  }

  /** Call this when the database is wiped. Without a company there are no features. */
  clear(): void {
    this.known.set([]);
    this.current.set(undefined);
    this.version.set(unknownVersion);
  }

  /** The companies that the user may work in, in the order of their names. */
  getAll(): Promise<Company[]> {
    return this.read('name IS NOT NULL');
  }

  /** Adds and updates companies from a reply; keeps those that it lacks. Takes effect at the next `init`. */
  async merge(entries: readonly CompanyEntry[]): Promise<void> {
    const stored = await this.read();
    const statements = entries.flatMap(entry => {
      const known = stored.find(({ id }) => id === Number(entry.id));
      const company = Company.setServerReturnedValues(known ?? Company.fromServerResponse(entry), entry);
      return [
        ...(known
          ? companyTable.update(
              'uuid',
              known.uuid,
              changesTo(known, draft => void Object.assign(draft, company)),
            )
          : companyTable.replace([company])),
        ...(entry.companyParameters?.lineTypes ? replaceLineTypes(company) : []),
      ];
    });
    await this.database.executeTogether(statements);
  }

  /**
   * Replaces the stored companies. Existing ones keep what only this device knows. Missing ones lose their name, which
   * hides them: if the back office lists them again, the user's documents there must still belong to them. The current
   * company stays until the next `init`, even if it is missing: a document may be open in it.
   */
  async saveAll(companies: readonly Company[]): Promise<void> {
    const stored = await this.read();
    const kept = companies.map(company => {
      const known = stored.find(({ id }) => id === company.id);
      return known ? withChanges(company, ownFieldsOf(known)) : company;
    });
    await this.database.executeTogether([
      { sql: `UPDATE ${TableName.company} SET name = NULL` },
      ...companyTable.replace(kept),
      ...kept.flatMap(replaceLineTypes),
    ]);
    this.known.set(kept);
  }

  /** Changes the current company and stores what differs. On failure, shows an error and rejects. */
  async editCurrentCompany(change: (draft: Company) => void): Promise<void> {
    const company = this.current();
    if (!company) {
      console.log('COMPANY SVC: There is no current company to save');
      return;
    }
    await this.edit(company, change);
  }

  /** Like `editCurrentCompany`, for a company that may no longer be the current one. */
  async edit(company: Company, change: (draft: Company) => void): Promise<void> {
    try {
      await this.store(company, changesTo(company, change));
    } catch (error) {
      this.toasts.error(...settingsNotSaved);
      throw asReported(error);
    }
  }

  /**
   * Stores a downloaded list and its refresh time in one transaction. Rejects without storing anything if the user has
   * switched to another company.
   */
  async storeDownload(company: Company, stamps: RefreshStamps, list: readonly Statement[]): Promise<void> {
    this.assertCurrent(company);
    await this.store(company, stamps, list);
  }

  /** Throws if there is no current company. */
  requireCurrentCompany(): Company {
    const company = this.current();
    if (!company) {
      const advice = 'Please choose a company on the home page first.';
      throw new UserFacingError('No Company', advice, 'No Current Company selected!');
    }
    return company;
  }

  /** Throws an error that is not shown if the user has switched to another company. */
  assertCurrent({ uuid }: Pick<Company, 'uuid'>): void {
    if (this.current()?.uuid !== uuid) throw new ReportedError('Another company is current by now');
  }

  /** Stores these fields and other rows in one transaction. Keeps all other fields, which may have changed. */
  async store({ uuid }: Company, changes: Partial<Company>, together: readonly Statement[] = []): Promise<void> {
    await this.database.executeTogether([...together, ...companyTable.update('uuid', uuid, changes)]);
    const renew = (company: Company) => (company.uuid === uuid ? withChanges(company, changes) : company);
    this.known.update(companies => companies.map(renew));
    this.current.update(company => company && renew(company));
  }

  private async read(condition = 'TRUE'): Promise<Company[]> {
    const rows = await this.database.executeSQL(`SELECT * FROM ${TableName.company} WHERE ${condition} ORDER BY name`);
    return rows.map(row => companyTable.read(row));
  }
}

/** The key, the user's default contract, and the times when the lists on this device were downloaded. */
function ownFieldsOf(company: Company): Partial<Company> {
  const isOwn = (field: string) => field === 'uuid' || field === 'defaultContractId' || field.endsWith('Refreshed');
  return Object.fromEntries(Object.entries(company).filter(([field]) => isOwn(field)));
}

function replaceLineTypes({ uuid, lineTypes }: Company): Statement[] {
  return lineTypeTable.replaceChildren(
    uuid,
    lineTypes.map(lineType => ({ ...lineType, companyUuid: uuid })),
  );
}
