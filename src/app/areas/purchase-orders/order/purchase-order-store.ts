import { Service } from '@angular/core';
import { differ } from '../../../infrastructure/utils/changes';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { firstOf } from '../../../services/account/company-records';
import { DocumentStore } from '../../../services/document/document-store';
import { type PurchaseOrder, purchaseOrderLineTable, purchaseOrderTable } from './purchase-order';

/** The current company's orders on the device. */
@Service()
export class PurchaseOrderStore extends DocumentStore<PurchaseOrder> {
  protected readonly table = purchaseOrderTable;
  protected readonly children = { allLines: purchaseOrderLineTable };
  readonly savedMarks = { _isDirty: false, _isNew: false };

  /** Ignores leading zeros: the back office adds them to a number that the user has typed. */
  getOneByPONumber(purchaseOrderNumber: string): Promise<PurchaseOrder | null> {
    return firstOf(this.read({}, "ltrim(purchaseOrderNumber, '0') = ltrim(?, '0')", purchaseOrderNumber));
  }

  /**
   * Stores the downloaded version of an order, unless the stored one is no longer the same as `before` the download.
   * The user can edit it meanwhile, as every message closes the loader.
   */
  saveLatest(latest: PurchaseOrder, before: PurchaseOrder | null): Promise<PurchaseOrder> {
    return this.enqueue(async () => {
      if (differ(await this.getOne(latest.uuid), before)) {
        throw new UserFacingError(
          'Not Updated',
          'This order was changed while its latest version was being downloaded. Your changes have been kept.',
        );
      }
      return this.replace(latest);
    });
  }

  /** Stores only whether the orders are above the user's limit. */
  saveLimitMarks(orders: readonly PurchaseOrder[]): Promise<void> {
    return this.database.executeTogether(
      orders.flatMap(({ uuid, _isOverLimit }) => this.table.update('uuid', uuid, { _isOverLimit })),
    );
  }
}
