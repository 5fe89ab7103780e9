import { immerable } from 'immer';
import { Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

export class UnitOfMeasure {
  static readonly [immerable] = true;
  uuid = uuid();
  id = '';
  description = '';
  reference = '';
  companyUuid = '';
}

export const unitOfMeasureTable = new Table(
  TableName.unitOfMeasure,
  () => new UnitOfMeasure(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    description: column('description', text),
    reference: column('reference', text),
    companyUuid: column('companyUuid', text),
  }),
);
