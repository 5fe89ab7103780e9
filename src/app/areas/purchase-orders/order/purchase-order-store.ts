import { inject, Service } from '@angular/core';
import type { SqlValue } from '../../../infrastructure/database/sql';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { CompanyRecords, firstOf } from '../../../services/account/company-records';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { type Photo, photoTable } from '../../../services/document/photo';
import { type PurchaseOrder, PurchaseOrderLine, purchaseOrderLineTable, purchaseOrderTable } from './purchase-order';
import type { ShareInItem } from './purchase-order-line-rules';

export interface OrderReading {
  /** Leaves the lines out. Such an order is not for saving: its lines would be lost. */
  skipChildCollections?: boolean;
  /** Only orders that have, or have not, been sent. */
  sent?: boolean;
}

/** The current company's orders on the device. */
@Service()
export class PurchaseOrderStore extends CompanyRecords<PurchaseOrder> {
  private readonly attachments = inject(MarloAttachmentService);
  protected readonly table = purchaseOrderTable;

  getOne(uuid: string, reading: OrderReading = {}): Promise<PurchaseOrder | null> {
    return firstOf(this.read(reading, 'uuid = ?', uuid));
  }

  getOneByPONumber(purchaseOrderNumber: string): Promise<PurchaseOrder | null> {
    return firstOf(this.read({}, 'purchaseOrderNumber = ?', purchaseOrderNumber));
  }

  override getAll(reading: OrderReading = {}): Promise<PurchaseOrder[]> {
    return this.read(reading);
  }

  /** The order with its stored lines when it has none that counts, as after a reading without them. */
  async withLines(order: PurchaseOrder): Promise<PurchaseOrder> {
    if (order.lines.length) return order;
    const allLines = await this.getLines([order.uuid]);
    return allLines.length ? withChanges(order, { allLines }) : order;
  }

  /** Stores order, lines and, when given, photos together; gives the order as stored: neither new nor changed. */
  async saveOne(order: PurchaseOrder, photos?: readonly Photo[]): Promise<PurchaseOrder> {
    const saved = withChanges(order, { _isDirty: false, _isNew: false });
    const storedPhotos = photos ? await this.attachments.getKeysForDocument(order.uuid) : [];
    await this.database.executeTogether([
      ...purchaseOrderTable.replace([saved]),
      ...purchaseOrderLineTable.replaceChildren(saved.uuid, saved.allLines),
      ...(photos ? this.attachments.replaceForDocument(saved.uuid, storedPhotos, photos) : []),
    ]);
    return saved;
  }

  /** Marks an order as sent, or as not. */
  setSent(uuid: string, sent: boolean, movedManually: boolean): Promise<void> {
    return this.database.executeTogether(
      purchaseOrderTable.update('uuid', uuid, { _hasBeenSent: sent, _wasMovedManually: movedManually }),
    );
  }

  /** Marks orders that the back office has taken, all at once. */
  markSent(uuids: readonly string[]): Promise<void> {
    const { condition, values } = purchaseOrderTable.rowsWhere('uuid', uuids);
    return this.database.executeTogether([
      { sql: `UPDATE ${purchaseOrderTable.name} SET hasBeenSent = 1 WHERE ${condition}`, values },
    ]);
  }

  /** Marks anew which of a company's unsent orders are above the user's limit; without a limit none is. */
  markOverLimit({ uuid }: Company, limit: number): Promise<void> {
    return this.database.executeTogether([
      {
        sql: `UPDATE ${purchaseOrderTable.name} SET isOverLimit = ? > 0 AND uuid IN (
            SELECT purchaseOrderUuid FROM ${purchaseOrderLineTable.name} WHERE isDeleted IS NOT 1
            GROUP BY purchaseOrderUuid HAVING ROUND(TOTAL(grossTotal), 2) > ?)
          WHERE companyUuid = ? AND hasBeenSent = 0`,
        values: [limit, limit, uuid],
      },
    ]);
  }

  /** Deletes the orders with their lines and photos. */
  deleteAll(uuids: readonly string[]): Promise<void> {
    return this.database.executeTogether([
      photoTable.deleteChildren(uuids),
      purchaseOrderLineTable.deleteChildren(uuids),
      purchaseOrderTable.deleteWhere('uuid', uuids),
    ]);
  }

  /** What the company's other unsent orders on a contract put on each cost item of a variation. */
  async getSharesOfOtherOrders(
    { uuid, companyUuid }: PurchaseOrder,
    contractId: string,
    variationNumber: number,
  ): Promise<Map<string, ShareInItem>> {
    const rows = await this.database.executeSQL(
      `SELECT itemReference, SUM(quantity - ifnull(serverQty, 0)) AS quantity,
        SUM(netTotal - ifnull(serverNetTotal, 0)) AS netTotal
      FROM ${purchaseOrderLineTable.name}
      WHERE variationNumber = ? AND isDeleted IS NOT 1 AND purchaseOrderUuid IN (
        SELECT uuid FROM ${purchaseOrderTable.name}
        WHERE companyUuid = ? AND contractId = ? AND hasBeenSent = 0 AND uuid <> ?)
      GROUP BY itemReference`,
      [variationNumber, companyUuid, contractId, uuid],
    );
    return new Map(
      rows.map(row => [
        String(row['itemReference']),
        { quantity: Number(row['quantity']), netTotal: Number(row['netTotal']) },
      ]),
    );
  }

  private async read(
    { skipChildCollections, sent }: OrderReading,
    condition = 'TRUE',
    ...values: SqlValue[]
  ): Promise<PurchaseOrder[]> {
    const place = sent === undefined ? 'TRUE' : `hasBeenSent = ${Number(sent)}`;
    const orders = await this.getWhere(`${place} AND ${condition}`, ...values);
    if (skipChildCollections || !orders.length) return orders;
    const lines = Map.groupBy(await this.getLines(orders.map(({ uuid }) => uuid)), line => line.purchaseOrderUuid);
    return orders.map(order => withChanges(order, { allLines: lines.get(order.uuid) ?? [] }));
  }

  private async getLines(orderUuids: readonly string[]): Promise<PurchaseOrderLine[]> {
    const { sql, values } = purchaseOrderLineTable.selectWhere('purchaseOrderUuid', orderUuids);
    return (await this.database.executeSQL(sql, values)).map(row => PurchaseOrderLine.fromDataItem(row));
  }
}
