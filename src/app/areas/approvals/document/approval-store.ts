import { inject, Service } from '@angular/core';
import type { Given } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { differ, withChanges } from '../../../infrastructure/utils/changes';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import type { Company } from '../../../services/account/company';
import { CompanyRecords, firstOf } from '../../../services/account/company-records';
import {
  childrenMatchedBy,
  type DownloadedList,
  type DownloadedRows,
  ofCompany,
  recordsMatchedBy,
} from '../../../services/relay/downloaded-list';
import { ListStore } from '../../../services/relay/list-store';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { readEntries } from '../../../services/relay/relay-reply';
import { approvalFileTable } from '../attachments/approval-file-info';
import { type Approval, approvalTable, type ApprovalUser, approvalUserTable } from './approval';
import { type ApprovalDocumentLine, approvalDocumentLineTable } from './approval-document-line';
import { approvalList, ApprovalRequests, noLongerWaiting } from './approval-requests';

type ApprovalEntry = Omit<Given<Approval>, 'approvalUsers'> & {
  readonly approvalUsers: readonly Given<ApprovalUser>[];
};

const documentRows = recordsMatchedBy<Approval, string, ApprovalEntry>(
  ['sourceDocumentID', 'documentSource'],
  approvalTable,
  {
    children: [
      childrenMatchedBy([], approvalUserTable, ({ approvalUsers, companyUuid }: ApprovalEntry) =>
        approvalUsers.map(user => ({ ...user, companyUuid })),
      ),
    ],
  },
);

/** The current company's documents that wait for approval, as of the last download. */
@Service()
export class ApprovalStore extends CompanyRecords<Approval> {
  private readonly downloads = inject(MarloDownloadService);
  private readonly lists = inject(ListStore);
  private readonly requests = inject(ApprovalRequests);
  protected readonly table = approvalTable;

  private readonly list: DownloadedList<ApprovalEntry> = {
    ...approvalList,
    rows: async (entries, download) => {
      const { company } = download;
      const stored = await this.getStored(company);
      const rows = await documentRows(entries, download);
      // Read as stored, since a reply may lack a number or hold it as text.
      const documents = [...rows[0]!.records].map(entry => approvalTable.read(approvalTable.write(entry)));
      const unchanged = documents.filter(({ uuid, approveListID, approveListRowVersion }) => {
        const before = stored.get(uuid);
        // If a document is submitted again, it gets a new id, and its version starts again.
        return before?.approveListID === approveListID && approveListRowVersion <= before.approveListRowVersion;
      });
      return [...rows, deleteLinesExceptOf(unchanged, company), deleteFiles(company)];
    },
  };

  /** Rejects on failure; the caller tells the user. */
  download(): Promise<void> {
    return this.downloads.download(this.list, { isQuiet: true });
  }

  /** With their approval chains but without lines, by due date. Documents without one come last. */
  override async getAll(): Promise<Approval[]> {
    const documents = await super.getAll();
    const chains = await this.getChains('companyUuid', documents[0]?.companyUuid);
    const due = ({ dueDate }: Approval) => dueDate ?? '~';
    return documents
      .map(document => Object.assign(document, { approvalUsers: chains.get(document.uuid) ?? [] }))
      .sort((a, b) => (due(a) < due(b) ? -1 : Number(due(a) > due(b))));
  }

  /** A company's documents by their `uuid`, without their approval chains and lines. */
  async getStored({ uuid }: Company): Promise<Map<string, Approval>> {
    const documents = await this.getFromAnyCompany('companyUuid = ?', uuid);
    return new Map(documents.map(document => [document.uuid, document]));
  }

  private async getChains(column: 'companyUuid' | 'approvalUuid', uuid = ''): Promise<Map<string, ApprovalUser[]>> {
    const rows = await this.database.executeSQL(
      `SELECT * FROM ${approvalUserTable.name} WHERE ${column} = ? ORDER BY approvalLevel, rowid`,
      uuid,
    );
    return Map.groupBy(
      rows.map(row => approvalUserTable.read(row)),
      ({ approvalUuid }) => approvalUuid,
    );
  }

  /** The document as of the last download, with its approval chain and lines. Undefined if it has been removed. */
  async getOne(approval: Approval): Promise<Approval | undefined> {
    const { uuid } = approval;
    const [[document], chains, details] = await Promise.all([
      this.getFromAnyCompany('uuid = ?', uuid),
      this.getChains('approvalUuid', uuid),
      this.getDocumentLines(approval),
    ]);
    return document && withChanges(document, { approvalUsers: chains.get(uuid) ?? [], details });
  }

  getDocumentLines({ uuid }: Approval): Promise<ApprovalDocumentLine[]> {
    return this.database.read(approvalDocumentLineTable, { condition: 'approvalUuid = ?', values: [uuid] });
  }

  /**
   * Downloads a document's lines and replaces the stored ones. If a download of the list has brought a newer version of
   * the document in the meantime, starts again. Rejects on failure.
   */
  async downloadLines(approval: Approval): Promise<void> {
    const { uuid, companyUuid, documentSource, sourceDocumentID } = approval;
    const getStored = () => firstOf(this.getFromAnyCompany('uuid = ?', uuid));
    const before = await getStored();
    if (!before) throw noLongerWaiting();
    const request = { documentSource, sourceDocumentID };
    const reply = await this.requests.send<{ approvalDocumentDetails: unknown }>(
      approval,
      Endpoint.downloadApprovalDocument,
      request,
    );
    // The details are null if the document has no lines.
    const lines = readEntries<Given<ApprovalDocumentLine>>(reply.approvalDocumentDetails ?? []);
    if (!lines) throw new UserFacingError("Brimley didn't return the lines of this document");
    const records = lines.map(line => ({ ...line, companyUuid }));
    const isStored = await this.lists.enqueue(async () => {
      if (differ(await getStored(), before)) return false;
      await this.database.executeTogether(approvalDocumentLineTable.replaceChildren(uuid, records));
      return true;
    });
    if (!isStored) await this.downloadLines(approval);
  }

  /** Waits for a list that is just being stored, which would otherwise restore the document. */
  deleteOne(uuid: string): Promise<void> {
    return this.lists.enqueue(() =>
      this.database.executeTogether([
        ...[approvalDocumentLineTable, approvalUserTable, approvalFileTable].map(table => table.deleteChildren([uuid])),
        approvalTable.deleteWhere('uuid', [uuid]),
      ]),
    );
  }
}

/** Lines stay on the device until the back office has a newer version of their document. */
function deleteLinesExceptOf(documents: readonly Approval[], { uuid }: Company): DownloadedRows {
  const keys = documents.map(document => document.uuid);
  return {
    table: approvalDocumentLineTable,
    records: [],
    replaces: {
      condition: 'companyUuid = ? AND approvalUuid NOT IN (SELECT value FROM json_each(?))',
      values: [uuid, JSON.stringify(keys)],
    },
  };
}

/** Attachments are fetched again after each new list. */
function deleteFiles(company: Company): DownloadedRows {
  return { table: approvalFileTable, records: [], replaces: ofCompany(company) };
}
