import { Service } from '@angular/core';
import { AccountRecords } from './account-records';
import { type Supplier, supplierTable } from './supplier';

/** The current company's suppliers. */
@Service()
export class MarloSupplierService extends AccountRecords<Supplier> {
  protected readonly table = supplierTable;
  override readonly stamp = 'suppliersRefreshed';

  getAllByBrimleyIds(ids: readonly string[]): Promise<Supplier[]> {
    const { condition, values } = this.table.rowsWhere('id', ids);
    return this.getWhere(condition, ...values);
  }
}
