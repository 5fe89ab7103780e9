import { immerable } from 'immer';
import { flag, orNone, Table, text } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import { uuid } from '../../../infrastructure/utils/uuid';

/** An attachment of a document that waits for approval. */
export class ApprovalFileInfo {
  static readonly [immerable] = true;
  uuid = uuid();
  approvalUuid = '';
  companyUuid = '';
  /** Without its extension. */
  fileName = '';
  fileExtension = '';
  fileMimeType = '';
  /** It comes from the register of scanned documents. */
  isQORN = false;
  /** Base64, with or without a data URL prefix. Null until it is downloaded, and in lists, which leave it out. */
  fileContent: string | null = null;
  /** When the content was downloaded; null before that. */
  downloadDate: string | null = null;
}

export const approvalFileTable = new Table(
  TableName.approvalFile,
  () => new ApprovalFileInfo(),
  column => ({
    uuid: column('uuid', text),
    approvalUuid: column('approvalUuid', text),
    companyUuid: column('companyUuid', text),
    fileName: column('fileName', text),
    fileExtension: column('fileExtension', text),
    fileMimeType: column('fileMimeType', text),
    isQORN: column('isQORN', flag),
    fileContent: column('fileContent', orNone(text)),
    downloadDate: column('downloadDate', orNone(text)),
  }),
  'approvalUuid',
);

/** The size in bytes of Base64 content, with or without a data URL prefix. */
export function calculateFileSize(fileContent: string): number {
  const head = ';base64,';
  const content = fileContent.includes(head) ? fileContent.slice(fileContent.indexOf(head) + head.length) : fileContent;
  return (content.length * 3) / 4 - (content.slice(-4).match(/=/g)?.length ?? 0);
}

export function isBase64(fileContent: string): boolean {
  return /^(data:[^,]*,)?[a-z\d+/\s]+={0,2}\s*$/i.test(fileContent);
}

const pictures = 'doc docx key numbers pages pdf ppt pptx xls xlsx jpg jpeg png tiff tif gif mp4 m4v mov'.split(' ');

/** The path of the icon for the file's type. */
export function fileIconOf({ fileExtension }: ApprovalFileInfo): string {
  const type = fileExtension.replaceAll('.', '').toLowerCase();
  return `assets/img/file/${pictures.includes(type) ? type : 'other'}.png`;
}
