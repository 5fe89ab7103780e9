import { immerable } from 'immer';
import type { Row } from '../../infrastructure/database/sql';
import { number, orNone, Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

export class VatRate {
  static readonly [immerable] = true;
  uuid = uuid();
  vatCode = 0;
  vatCodeText = '';
  vatRatePercentage = 0;
  companyUuid = '';
  /** Above 0 for a code that belongs to purchases under the domestic reverse charge. */
  vatRelated: number | null = null;

  static fromDataItem(row: Row): VatRate {
    return vatRateTable.read(row);
  }
}

/** Whether purchases from the supplier may come under the rate; without VAT they may, reverse charge or not. */
export function suitsSupplier(
  { vatRelated, vatRatePercentage }: VatRate,
  { reverseChargeVat }: { reverseChargeVat: boolean },
): boolean {
  return vatRelated !== null && (vatRatePercentage === 0 || vatRelated > 0 === reverseChargeVat);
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
