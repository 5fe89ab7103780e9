import { immerable } from 'immer';
import { flag, number, orNone, Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

/** A customer account of the back office. */
export class Customer {
  static readonly [immerable] = true;
  uuid = uuid();
  id = 0;
  name = '';
  postCode = '';
  emailAddress = '';
  accountReference = '';
  defaultVatCode: number | null = null;
  companyUuid = '';
  reverseChargeVat = false;
  addressLine1 = '';
  addressLine2 = '';
  town = '';
  county = '';
  telephone = '';
  contactName = '';
}

export const customerTable = new Table(
  TableName.customer,
  () => new Customer(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', number),
    name: column('name', text),
    postCode: column('postCode', text),
    emailAddress: column('emailAddress', text),
    accountReference: column('accountReference', text),
    defaultVatCode: column('defaultVatCode', orNone(number)),
    companyUuid: column('companyUuid', text),
    reverseChargeVat: column('reverseChargeVat', flag),
    addressLine1: column('addressLine1', text),
    addressLine2: column('addressLine2', text),
    town: column('town', text),
    county: column('county', text),
    telephone: column('telephone', text),
    contactName: column('contactName', text),
  }),
);
