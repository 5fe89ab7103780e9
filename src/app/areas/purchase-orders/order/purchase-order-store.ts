import { Service } from '@angular/core';
import { firstOf } from '../../../services/account/company-records';
import { DocumentStore } from '../../../services/document/document-store';
import { readUsage, type UsageByItem } from '../../../services/reference/estimates';
import { type PurchaseOrder, purchaseOrderLineTable, purchaseOrderTable } from './purchase-order';

/** The current company's orders on the device. */
@Service()
export class PurchaseOrderStore extends DocumentStore<PurchaseOrder> {
  protected readonly table = purchaseOrderTable;
  protected readonly children = { allLines: purchaseOrderLineTable };
  readonly savedMarks = { _isDirty: false, _isNew: false };

  getOneByPONumber(purchaseOrderNumber: string): Promise<PurchaseOrder | null> {
    return firstOf(this.read({}, 'purchaseOrderNumber = ?', purchaseOrderNumber));
  }

  /** Stores only whether the orders are above the user's limit. */
  saveLimitMarks(orders: readonly PurchaseOrder[]): Promise<void> {
    return this.database.executeTogether(
      orders.flatMap(({ uuid, _isOverLimit }) => this.table.update('uuid', uuid, { _isOverLimit })),
    );
  }

  /** What the company's other unsent orders on a contract contain of each cost item of a variation. */
  async getUsageByOtherOrders(
    { uuid, companyUuid }: PurchaseOrder,
    contractId: string,
    variationNumber: number | null,
  ): Promise<UsageByItem> {
    const rows = await this.database.executeSQL(
      `SELECT itemReference, SUM(quantity - ifnull(serverQty, 0)) AS quantity,
        SUM(netTotal - ifnull(serverNetTotal, 0)) AS cost
      FROM ${purchaseOrderLineTable.name}
      WHERE variationNumber = ? AND isDeleted IS NOT 1 AND purchaseOrderUuid IN (
        SELECT uuid FROM ${purchaseOrderTable.name}
        WHERE companyUuid = ? AND contractId = ? AND hasBeenSent = 0 AND uuid <> ?)
      GROUP BY itemReference`,
      [variationNumber, companyUuid, contractId, uuid],
    );
    return readUsage(rows);
  }
}
