import { Service } from '@angular/core';
import { type Supplier, supplierTable } from '../../infrastructure/classes/supplier';
import { AccountRecords } from '../local-storage/account-records';

/** The current company's suppliers. */
@Service()
export class MarloSupplierService extends AccountRecords<Supplier> {
  protected readonly table = supplierTable;
}
