import { immerable } from 'immer';
import { Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

/** A place of work of a customer. */
export class Site {
  static readonly [immerable] = true;
  uuid = uuid();
  id = '';
  siteRef = '';
  address1 = '';
  address2 = '';
  addressTown = '';
  addressCounty = '';
  postCode = '';
  accountReference = '';
  companyUuid = '';
}

export const siteTable = new Table(
  TableName.site,
  () => new Site(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    siteRef: column('siteRef', text),
    address1: column('address1', text),
    address2: column('address2', text),
    addressTown: column('addressTown', text),
    addressCounty: column('addressCounty', text),
    postCode: column('postCode', text),
    accountReference: column('accountReference', text),
    companyUuid: column('companyUuid', text),
  }),
);
