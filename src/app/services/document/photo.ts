import { immerable } from 'immer';
import { code, Table, text } from '../../infrastructure/database/table';
import { DocumentType } from '../../infrastructure/enums/documents';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

/** One picture of a document made on the device. */
export class Photo {
  static readonly [immerable] = true;
  uuid = uuid();
  documentType: DocumentType = DocumentType.delivery;
  documentUuid = '';
  companyUuid = '';
  dateTaken = new Date().toISOString();
  /** A JPEG data URL; empty while only the key has been read. */
  imageData = '';
}

export const photoTable = new Table(
  TableName.attachment,
  () => new Photo(),
  column => ({
    uuid: column('uuid', text),
    documentType: column('documentType', code(DocumentType)),
    documentUuid: column('documentUuid', text),
    companyUuid: column('companyUuid', text),
    dateTaken: column('dateTaken', text),
    imageData: column('imageData', text),
  }),
  'documentUuid',
);
