import { Service } from '@angular/core';
import { type Customer, customerTable } from '../../infrastructure/classes/customer';
import { AccountRecords } from '../local-storage/account-records';

/** The current company's customers. */
@Service()
export class MarloCustomerService extends AccountRecords<Customer> {
  protected readonly table = customerTable;
}
