import { inject, Service, signal } from '@angular/core';
import { changesTo, withChanges } from '../../infrastructure/utils/changes';
import { MarloDatabaseService } from '../database/marlo-database.service';
import type { Employee } from '../reference/employee';
import { MarloEmployeeService } from '../reference/marlo-employee.service';
import { firstOf } from './company-records';
import { type Feature, features, type Requirements } from './features';
import { applyUserSettings, type Identity, identityTable, type WhoAmIReply } from './identity';
import { MarloCompanyService } from './marlo-company.service';

/** The signed-in user, and what the user may do. */
@Service()
export class MarloIdentityService {
  private readonly database = inject(MarloDatabaseService);
  private readonly employees = inject(MarloEmployeeService);
  private readonly companies = inject(MarloCompanyService);

  private readonly current = signal<Identity | null>(null);
  /** The identity as loaded by `init`. Rights that change later take effect at the next `init`. */
  private readonly rights = signal<Identity | null>(null);
  private readonly tokenIsValid = signal<boolean | undefined>(undefined);
  private readonly employee = signal<Employee | null>(null);

  readonly identity = this.current.asReadonly();
  /** Undefined until the identity has been loaded. */
  readonly accessTokenIsValid = this.tokenIsValid.asReadonly();
  /** The user's own record among the current company's employees, without its pay codes. */
  readonly userEmployeeRecord = this.employee.asReadonly();

  /** Whether the feature is open to the user in the current company. */
  mayUse(feature: Feature): boolean {
    const { isAllowedIn }: Requirements = features[feature];
    return this.isOffered(feature) && (!isAllowedIn || isAllowedIn(this.companies.currentCompany()!));
  }

  /** Like `mayUse`, but also true if the current company doesn't allow the feature. */
  isOffered(feature: Feature): boolean {
    const { version }: Requirements = features[feature];
    return this.hasRightTo(feature) && (!version || this.companies.serverSupports(version));
  }

  /** Whether the user has the right, even if the back office is too old for the feature. */
  hasRightTo(feature: Feature): boolean {
    return this.rights()?.[features[feature].right] === true;
  }

  /** Loads the identity and the companies, and determines the user's rights. */
  async init(): Promise<void> {
    // In parallel, because the round trip to the database takes longer than the query.
    const [identity, companies] = await Promise.all([this.getOne(), this.companies.getAll()]);
    this.current.set(identity);
    this.companies.init(identity, companies);
    await this.findEmployee();
    this.rights.set(identity);
    this.tokenIsValid.set(this.database.decryptToken(identity?.accessToken) !== '');
  }

  getOne(): Promise<Identity | null> {
    return firstOf(this.database.read(identityTable));
  }

  /** Stores a new identity and makes it the current one. */
  async save(identity: Identity): Promise<void> {
    const deletePrevious = { sql: `DELETE FROM ${identityTable.name}` };
    await this.database.executeTogether([deletePrevious, ...identityTable.replace([identity])]);
    this.current.set(identity);
  }

  /** Changes and stores the identity, unless another user has signed in since. For replies that may arrive late. */
  async editIfStillSignedIn(accessToken: string, change: (draft: Identity) => void): Promise<boolean> {
    const identity = this.current();
    if (identity?.accessToken !== accessToken) return false;
    const changes = changesTo(identity, change);
    // If the row has been deleted in the meantime, an UPDATE doesn't create it again.
    await this.database.executeTogether(identityTable.update('accessToken', accessToken, changes));
    if (this.current()?.accessToken !== accessToken) return false;
    this.current.update(newest => newest && withChanges(newest, changes));
    return true;
  }

  /** Stores the user's new settings. Returns false if the reply has none, or nobody is signed in. */
  async updateWhoAmIDetails(reply: WhoAmIReply): Promise<boolean> {
    const identity = this.current();
    const settings = reply.currentUserSettings;
    if (!identity || !settings || typeof settings !== 'object') {
      console.log('IDENTITY SVC: No user to update, or nothing said about the user');
      return false;
    }
    return this.editIfStillSignedIn(identity.accessToken, draft => applyUserSettings(draft, settings));
  }

  /** Call this before wiping the database. Signs the user out, so that late replies are ignored. */
  clear(): void {
    this.current.set(null);
    this.rights.set(null);
    this.employee.set(null);
    this.tokenIsValid.set(false);
    this.companies.clear();
  }

  /** Reloads the user's employee record. Call this after downloading employees or switching to another company. */
  async findEmployee(): Promise<void> {
    const user = this.current()?.brimleyUserId;
    const company = this.companies.currentCompany();
    const employee = user && company ? await this.employees.getOneByStaffReference(user) : null;
    if (this.companies.currentCompany()?.uuid === company?.uuid) this.employee.set(employee);
  }
}
