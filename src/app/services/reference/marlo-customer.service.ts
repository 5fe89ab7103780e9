import { Service } from '@angular/core';
import { AccountRecords } from './account-records';
import { type Customer, customerTable } from './customer';

/** The current company's customers. */
@Service()
export class MarloCustomerService extends AccountRecords<Customer> {
  protected readonly table = customerTable;
  override readonly stamp = 'customersRefreshed';
}
