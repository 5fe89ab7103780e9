import { immerable } from 'immer';
import { TableName } from '../enums/table-name';
import { uuid } from '../utils/uuid';
import type { Row } from './sql';
import { number, orNone, Table, text } from './table';

export class VatRate {
  static readonly [immerable] = true;
  uuid = uuid();
  vatCode = 0;
  vatCodeText = '';
  vatRatePercentage = 0;
  companyUuid = '';
  vatRelated: number | null = null;

  static fromDataItem(row: Row): VatRate {
    return vatRateTable.read(row);
  }
}

export const vatRateTable = new Table(
  TableName.vatRate,
  () => new VatRate(),
  column => ({
    uuid: column('uuid', text),
    vatCode: column('vatCode', number),
    vatCodeText: column('vatCodeText', text),
    vatRatePercentage: column('vatRatePercentage', number),
    companyUuid: column('companyUuid', text),
    vatRelated: column('vatRelated', orNone(number)),
  }),
);
