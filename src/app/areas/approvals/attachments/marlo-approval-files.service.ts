import { inject, Service, signal } from '@angular/core';
import type { Statement } from '../../../infrastructure/database/sql';
import type { Given } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { ReportedError, UserFacingError } from '../../../infrastructure/utils/errors';
import { UserContexts } from '../../../services/account/user-context';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloFileService } from '../../../services/document/marlo-file.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { readEntries } from '../../../services/relay/relay-reply';
import { StoredKeys } from '../../../services/relay/stored-keys';
import type { Approval } from '../document/approval';
import { ApprovalRequests } from '../document/approval-requests';
import { ApprovalFileInfo, approvalFileTable, isBase64 } from './approval-file-info';

const table = approvalFileTable.name;
const keyColumns = approvalFileTable.columns.filter(column => column !== 'fileContent');
/** Covers every column but the content. Without it, SQLite reads each whole file to reach the date stored after it. */
const keyIndex = {
  sql: `CREATE INDEX IF NOT EXISTS ${table}Keys ON ${table} (${[...new Set(['approvalUuid', ...keyColumns])].join(', ')})`,
};

/** The attachments of documents that wait for approval, and the copies of them on this device. */
@Service()
export class MarloApprovalFilesService {
  private readonly contexts = inject(UserContexts);
  private readonly database = inject(MarloDatabaseService);
  private readonly files = inject(MarloFileService);
  private readonly requests = inject(ApprovalRequests);
  private readonly toasts = inject(MarloToastsService);

  /** By the `uuid` of their document, without their contents. */
  private readonly known = signal<ReadonlyMap<string, readonly ApprovalFileInfo[]>>(new Map());
  private readonly busy = signal<ReadonlySet<string>>(new Set());

  /** A document's attachments as `getAttachments` last read them. */
  attachmentsOf({ uuid }: Approval): readonly ApprovalFileInfo[] {
    return this.known().get(uuid) ?? [];
  }

  /** Reads the stored attachments of a document, without their contents. */
  async getAttachments({ uuid }: Approval): Promise<readonly ApprovalFileInfo[]> {
    const rows = await this.database.executeSQL(
      `SELECT ${keyColumns.join(', ')} FROM ${table} WHERE approvalUuid = ? ORDER BY rowid`,
      uuid,
    );
    const files = rows.map(row => approvalFileTable.read(row));
    this.known.update(known => new Map(known).set(uuid, files));
    return files;
  }

  /** Downloads the list of a document's attachments. Keeps local copies of those still listed. Rejects on failure. */
  async getFileListFromServer(approval: Approval): Promise<void> {
    const { sourceDocumentID, documentSource } = approval;
    const reply = await this.requests.send<{ files: unknown }>(approval, Endpoint.getApprovalAttachmentList, {
      sourceDocumentID,
      documentSource,
    });
    const files = readEntries<Given<ApprovalFileInfo>>(reply.files);
    if (!files) throw new UserFacingError("Brimley didn't return the list of attachments");
    const stored = await this.getAttachments(approval);
    await this.database.executeTogether([keyIndex, ...replaceList(approval, stored, files)]);
    await this.getAttachments(approval);
  }

  isBusy({ uuid }: ApprovalFileInfo): boolean {
    return this.busy().has(uuid);
  }

  /**
   * Opens an attachment, after downloading it the first time. Ignores further taps meanwhile. If the user leaves the
   * page, stores the attachment without opening it.
   */
  async open(file: ApprovalFileInfo, approval: Approval): Promise<void> {
    if (this.isBusy(file)) return;
    const { isSamePage } = this.contexts.capture();
    this.busy.update(busy => new Set(busy).add(file.uuid));
    try {
      const fileContent = (await this.getContent(file)) || (await this.download(file, approval));
      if (isSamePage()) await this.files.open({ ...file, fileContent });
    } catch (error) {
      if (error instanceof ReportedError || error instanceof UserFacingError) this.toasts.reportError(error);
      else this.toasts.error("Can't Open File", `${file.fileName} could not be written to this device`);
    } finally {
      this.busy.update(busy => new Set([...busy].filter(uuid => uuid !== file.uuid)));
    }
  }

  /** The stored content of an attachment; "" when it has not been fetched. */
  async getContent({ uuid }: ApprovalFileInfo): Promise<string> {
    const [row] = await this.database.executeSQL(`SELECT fileContent FROM ${table} WHERE uuid = ?`, uuid);
    return String(row?.['fileContent'] ?? '');
  }

  /** Deletes the copy on this device. Rejects when that fails. */
  deleteLocal(file: ApprovalFileInfo): Promise<void> {
    return this.storeContent(file, { fileContent: null, downloadDate: null });
  }

  private async download(file: ApprovalFileInfo, approval: Approval): Promise<string> {
    const { documentSource, sourceDocumentID: sourceDocumentId } = approval;
    const { fileName, fileExtension, isQORN } = file;
    const { fileContent = '' } = await this.requests.send<{ fileContent: string }>(
      approval,
      Endpoint.downloadBrimleyAttachment,
      { documentSource, sourceDocumentId, wantedFile: fileName + fileExtension, isQORN },
    );
    if (!isBase64(fileContent))
      throw new UserFacingError('Download Failed', `Brimley sent ${fileName} empty or damaged`);
    await this.storeContent(file, { fileContent, downloadDate: new Date().toISOString() });
    return fileContent;
  }

  /** Writes only this attachment: together, those of a document can reach a hundred megabytes. */
  private async storeContent(
    { uuid, approvalUuid }: ApprovalFileInfo,
    content: Pick<ApprovalFileInfo, 'fileContent' | 'downloadDate'>,
  ): Promise<void> {
    await this.database.executeTogether(approvalFileTable.update('uuid', uuid, content));
    const { downloadDate } = content;
    this.known.update(known => {
      const files = (known.get(approvalUuid) ?? []).map(file =>
        file.uuid === uuid ? withChanges(file, { downloadDate }) : file,
      );
      return new Map(known).set(approvalUuid, files);
    });
  }
}

/** Makes the stored attachments of a document match the back office's list, in the same order. */
function replaceList(
  { uuid: approvalUuid, companyUuid }: Approval,
  stored: readonly ApprovalFileInfo[],
  listed: readonly Given<ApprovalFileInfo>[],
): Statement[] {
  const names = ['fileName', 'fileExtension', 'isQORN'] as const;
  const keys = new StoredKeys();
  keys.add(
    stored.map(file => ({ ...approvalFileTable.write(file), key: file.uuid })),
    names,
  );
  const files = listed.map(file => {
    const row = approvalFileTable.write(file);
    return {
      ...new ApprovalFileInfo(),
      ...file,
      uuid: keys.take(...names.map(name => row[name])),
      approvalUuid,
      companyUuid,
    };
  });

  const isListed = new Set(files.map(({ uuid }) => uuid));
  const staying = stored.map(({ uuid }) => uuid).filter(uuid => isListed.has(uuid));
  const gone = stored.map(({ uuid }) => uuid).filter(uuid => !isListed.has(uuid));
  const inPlace = files.findIndex(({ uuid }, i) => uuid !== staying[i]);
  return [
    approvalFileTable.deleteWhere('uuid', gone),
    ...files
      .slice(inPlace < 0 ? files.length : inPlace)
      .flatMap(file => (staying.includes(file.uuid) ? [moveToEnd(file.uuid)] : approvalFileTable.replace([file]))),
  ];
}

/** Attachments are ordered by `rowid`. */
function moveToEnd(uuid: string): Statement {
  return { sql: `UPDATE ${table} SET rowid = (SELECT MAX(rowid) + 1 FROM ${table}) WHERE uuid = ?`, values: [uuid] };
}
