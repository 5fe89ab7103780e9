import { inject, Service, signal } from '@angular/core';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';
import { TableName } from '../../infrastructure/enums/table-name';
import { MarloCompanyService } from '../company/marlo-company.service';
import { MarloIdentityService } from '../identity/marlo-identity.service';
import { MarloDatabaseService } from '../local-storage/marlo-database.service';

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
    const identities = this.identities;
    const mayEnterTimeSheets = identities.userHasGlobalTimeSheetAccess() && identities.userHasCompanyTimeSheetAccess();
    const mayOrder = identities.userHasGlobalPurchaseOrderAccess() && identities.userHasCompanyPurchaseOrderAccess();
    const counts = await Promise.all([
      this.getDeliveriesOutboxCount(),
      this.companies.serverSupportsPlantHire() ? this.getPlantHireOutboxCount() : 0,
      mayEnterTimeSheets ? this.getTimeSheetsOutboxCount() : 0,
      mayOrder ? this.getPurchaseOrdersOutboxCount() : 0,
    ]);
    return sum(counts);
  }

  /** Whether anything at all would be lost with the database, also what the user may no longer use. */
  async hasUnsentDocuments(): Promise<boolean> {
    const counts = await Promise.all([
      this.getDeliveriesOutboxCount(),
      this.getPlantHireOutboxCount(),
      this.getTimeSheetsOutboxCount(),
      this.getPurchaseOrdersOutboxCount(),
    ]);
    return sum(counts) > 0;
  }

  getDeliveriesOutboxCount(): Promise<number> {
    return this.count(TableName.delivery, 'isInOutbox = 1 AND isOffHirePlant = 0');
  }

  getPlantHireOutboxCount(): Promise<number> {
    return this.count(TableName.plantOnHireOutbox, 'hasBeenSent = 0');
  }

  getTimeSheetsOutboxCount(): Promise<number> {
    return this.count(TableName.timeSheet, 'hasBeenSent = 0');
  }

  getPurchaseOrdersOutboxCount(): Promise<number> {
    return this.count(TableName.purchaseOrderNew, 'hasBeenSent = 0');
  }

  private async count(table: TableName, condition: string): Promise<number> {
    const [row] = await this.database.executeSQL(`SELECT COUNT(*) AS count FROM ${table} WHERE ${condition}`);
    return Number(row!['count']);
  }
}

function sum(counts: readonly number[]): number {
  return counts.reduce((total, count) => total + count, 0);
}
