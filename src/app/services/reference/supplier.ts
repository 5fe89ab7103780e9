import { immerable } from 'immer';
import { flag, number, orNone, Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

/** A supplier account of the back office. */
export class Supplier {
  static readonly [immerable] = true;
  uuid = uuid();
  id = '';
  name = '';
  emailAddress = '';
  postCode = '';
  accountReference = '';
  defaultVatCode: number | null = null;
  companyUuid = '';
  reverseChargeVat = false;
}

export const supplierTable = new Table(
  TableName.supplier,
  () => new Supplier(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    name: column('name', text),
    emailAddress: column('emailAddress', text),
    postCode: column('postCode', text),
    accountReference: column('accountReference', text),
    defaultVatCode: column('defaultVatCode', orNone(number)),
    companyUuid: column('companyUuid', text),
    reverseChargeVat: column('reverseChargeVat', flag),
  }),
);
