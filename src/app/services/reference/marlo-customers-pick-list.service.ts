import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { type DownloadedList, recordsMatchedBy } from '../relay/downloaded-list';
import { detailOf, nameOf } from './account-options';
import { type Customer, customerTable } from './customer';
import { MarloCustomerService } from './marlo-customer.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';

/** The customers to choose from; an option's value is the account reference, which its text can also show. */
@Service()
export class MarloCustomersPickListService extends PickList<Customer, [includeRefInDescription?: boolean]> {
  protected readonly storage = inject(MarloCustomerService);
  protected readonly list: DownloadedList<Customer> = {
    name: 'Customers',
    endpoint: Endpoint.getCustomers,
    member: 'customers',
    rows: recordsMatchedBy('id', customerTable),
  };

  buildPickListItems(customers: readonly Customer[], includeRefInDescription = false): PickListItem[] {
    return customers.map(customer => {
      const { accountReference } = customer;
      const prefix = includeRefInDescription ? `${accountReference} - ` : '';
      return new PickListItem(accountReference, prefix + nameOf(customer), detailOf(customer));
    });
  }
}
