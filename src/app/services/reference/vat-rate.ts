import { immerable } from 'immer';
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
  /** Greater than 0 if the code is for purchases under the domestic reverse charge. */
  vatRelated: number | null = null;
}

/** Whether the rate can apply to purchases from the supplier. A rate of 0 % can, with or without reverse charge. */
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
