import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { usedByUnsent } from '../document/records-in-use';
import { type DownloadedList, recordsMatchedBy } from '../relay/downloaded-list';
import { detailOf, nameOf } from './account-options';
import { MarloSupplierService } from './marlo-supplier.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';
import { type Supplier, supplierTable } from './supplier';

/** The suppliers to choose from; an option's value is the back-office id, or the account reference if wanted. */
@Service()
export class MarloSuppliersPickListService extends PickList<Supplier, [useRefForDataBind?: boolean]> {
  protected readonly storage = inject(MarloSupplierService);
  protected readonly list: DownloadedList<Supplier> = {
    name: 'Suppliers',
    endpoint: Endpoint.getSuppliers,
    member: 'suppliers',
    rows: recordsMatchedBy('id', supplierTable, { isInUse: usedByUnsent.suppliers }),
  };

  buildPickListItems(suppliers: readonly Supplier[], useRefForDataBind = false): PickListItem[] {
    return suppliers.map(supplier => {
      const value = useRefForDataBind ? supplier.accountReference : supplier.id;
      return new PickListItem(value, nameOf(supplier), detailOf(supplier));
    });
  }
}
