import { inject, Service, signal } from '@angular/core';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';
import { sum } from '../../infrastructure/utils/money';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { documentFamilies, type DocumentFamily } from './document-families';

/** The documents on this device, of any company, that wait to be sent. */
@Service()
export class MarloOutboxService {
  private readonly database = inject(MarloDatabaseService);
  private readonly identities = inject(MarloIdentityService);
  private readonly companies = inject(MarloCompanyService);

  /** The list on which the outbox page opens next. */
  readonly mode = signal<OutboxMode>(OutboxMode.outbox);
  /** The documents that the outbox page shows when it opens next. */
  readonly tabsMode = signal<TabsMode>(TabsMode.deliveries);

  /** How many documents of any company wait to be sent, of the kinds that the user may use. */
  async getTotalOutboxCount(): Promise<number> {
    return sum(await this.count(documentFamilies.filter(family => this.isAvailable(family))));
  }

  /** Whether the user has access to such documents in the current company. */
  isAvailable(family: DocumentFamily): boolean {
    return family.isAvailable(this.identities, this.companies);
  }

  /** All unsent documents, like "1 Delivery, 2 Time Sheets". Includes kinds that the user no longer has access to. */
  async describeUnsent(): Promise<string> {
    const counts = await this.count(documentFamilies);
    return documentFamilies
      .map(({ name, plural }, i) => (counts[i] ? `${counts[i]} ${counts[i] === 1 ? name : plural}` : ''))
      .filter(Boolean)
      .join(', ');
  }

  private async count(families: readonly DocumentFamily[]): Promise<number[]> {
    const counts = families.map(({ table, isWaiting }) => `SELECT COUNT(*) AS count FROM ${table} WHERE ${isWaiting}`);
    const rows = await this.database.executeSQL(counts.join(' UNION ALL '));
    return rows.map(({ count }) => Number(count));
  }
}
