import { immerable } from 'immer';
import { type Kind, number, Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

/** The date of entries without one. */
export const unknownDate = '(unknown)';

/** A failed request in the error log. */
export class RelayError {
  static readonly [immerable] = true;
  uuid = uuid();
  url = '';
  /** The request's code. */
  requestType = 0;
  companyUuid = '';
  message = '';
  dateRecorded = unknownDate;
}

const date: Kind<string> = { read: value => (value ? String(value) : undefined), write: value => value };

export const relayErrorTable = new Table(
  TableName.relayError,
  () => new RelayError(),
  column => ({
    uuid: column('uuid', text),
    url: column('url', text),
    requestType: column('requestType', number),
    companyUuid: column('companyUuid', text),
    message: column('message', text),
    dateRecorded: column('dateRecorded', date),
  }),
);
