import { inject, Service } from '@angular/core';
import type { Given, Table } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { TableName } from '../../../infrastructure/enums/table-name';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import type { Company } from '../../../services/account/company';
import { CompanyRecords, firstOf } from '../../../services/account/company-records';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { Opportunity, opportunityTable } from '../../../services/reference/opportunity';
import {
  type DownloadedList,
  type DownloadedLists,
  ofCompany,
  recordsMatchedBy,
} from '../../../services/relay/downloaded-list';
import { ListStore } from '../../../services/relay/list-store';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { ListRefusal } from '../../../services/relay/relay-failure';
import {
  type CompletionReason,
  completionReasonTable,
  type Method,
  methodTable,
  type OpportunityStage,
  opportunityStageTable,
  type OpportunityStatus,
  opportunityStatusTable,
} from './opportunity-lookups';

const prerequisites: DownloadedLists = {
  name: 'Opportunities Prerequisites',
  endpoint: Endpoint.getOpportunitiesPrerequisites,
  lists: [
    { member: 'stages', rows: recordsMatchedBy('stageRef', opportunityStageTable) },
    { member: 'statuses', rows: recordsMatchedBy('statusRef', opportunityStatusTable) },
    { member: 'completionReasons', rows: recordsMatchedBy('reasonRef', completionReasonTable) },
    { member: 'methods', rows: recordsMatchedBy('methodDesc', methodTable) },
  ],
};

const rowsOf = recordsMatchedBy('serverId', opportunityTable);
const opportunities: DownloadedList<Given<Opportunity>> = {
  name: 'Opportunities',
  endpoint: Endpoint.getOpportunities,
  member: 'opportunities',
  rows: (entries, download) =>
    rowsOf(
      entries.map(entry => Opportunity.fromServerResponse(entry)),
      download,
    ),
};

/** The current company's stored opportunities, with the stages, statuses, reasons and methods to choose from. */
@Service()
export class MarloOpportunitiesDataService extends CompanyRecords<Opportunity> {
  private readonly downloads = inject(MarloDownloadService);
  private readonly lists = inject(ListStore);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly table = opportunityTable;

  /** By the back office's id. */
  getOneById(id: number): Promise<Opportunity | null> {
    return firstOf(this.getWhere('serverId = ?', id));
  }

  /** The opportunity that a task list belongs to. Downloads the opportunities first unless `skipServerCall` is set. */
  async getOneByTaskListId(taskListId: number, skipServerCall: boolean): Promise<Opportunity | null> {
    if (!skipServerCall) await this.download();
    return firstOf(this.getWhere('taskDocId = ?', taskListId));
  }

  getStages(): Promise<OpportunityStage[]> {
    return this.getLookup(opportunityStageTable);
  }

  getStatuses(): Promise<OpportunityStatus[]> {
    return this.getLookup(opportunityStatusTable);
  }

  getReasons(): Promise<CompletionReason[]> {
    return this.getLookup(completionReasonTable);
  }

  getMethods(): Promise<Method[]> {
    return this.getLookup(methodTable);
  }

  /** Downloads opportunities and lookup lists, then returns the stored opportunities, even if the download failed. */
  async getListFromServer(): Promise<Opportunity[]> {
    await this.download();
    return this.getAll();
  }

  /** Fetches an opportunity without storing it. One that has no id yet is found by its number. */
  async findInBackOffice({ id, oppNumber }: Opportunity, company: Company): Promise<Opportunity | undefined> {
    const entries = await this.downloads.request<Given<Opportunity>>(opportunities, { company, isQuiet: true });
    const isSame = (found: Opportunity) => (id ? found.id === id : found.oppNumber === oppNumber);
    return entries.map(entry => Opportunity.fromServerResponse(entry)).find(isSame);
  }

  /**
   * Fetches the opportunity's item number and the number of its notes if the item number is 0. The back office assigns
   * them when it saves a new opportunity or its first notes, but its reply lacks them. Later changes must contain them.
   */
  async withNumbers(opportunity: Opportunity, company: Company): Promise<Opportunity> {
    if (!opportunity.id || opportunity.itemNumber) return opportunity;
    const { itemNumber = 0, noteNumber = 0 } = (await this.findInBackOffice(opportunity, company)) ?? {};
    return withChanges(opportunity, { itemNumber, noteNumber });
  }

  /** Updates the stored copy of an opportunity that the back office has saved. Never inserts one. */
  saveOne(opportunity: Opportunity): Promise<void> {
    return this.lists.enqueue(() =>
      this.database.executeTogether(opportunityTable.update('uuid', opportunity.uuid, opportunity)),
    );
  }

  /**
   * Stores a new opportunity that the back office has saved, so that the list shows it at once. Replaces it if a
   * download has stored it before the reply arrived.
   */
  addOne(opportunity: Opportunity, { uuid: companyUuid }: Company): Promise<void> {
    const added = withChanges(opportunity, { companyUuid });
    const downloaded = { condition: 'companyUuid = ? AND serverId = ?', values: [companyUuid, added.id] };
    const statements = [...this.deletionOf(downloaded), ...opportunityTable.replace([added])];
    return this.lists.enqueue(() => this.database.executeTogether(statements));
  }

  deleteOne({ uuid }: Opportunity): Promise<void> {
    return this.lists.enqueue(() => this.database.executeTogether([opportunityTable.deleteWhere('uuid', [uuid])]));
  }

  /**
   * Failures only show a plain toast, as the user can go on with the stored data. Sends both requests at once: on a
   * dead connection, each takes two minutes to fail.
   */
  private async download(): Promise<void> {
    const { uuid } = this.companies.requireCurrentCompany();
    const [, isSynced] = await Promise.all([this.sync(prerequisites), this.sync(opportunities)]);
    if (isSynced) await this.deleteTasksWithoutOpportunity(uuid).catch(this.toasts.reportError);
  }

  private async sync<Entry>(list: DownloadedList<Entry> | DownloadedLists) {
    try {
      await this.downloads.download(list, { isQuiet: true });
      return true;
    } catch (error) {
      if (error instanceof ListRefusal && list.endpoint === Endpoint.getOpportunities)
        await this.plainToasts.show(error.reason, { header: "Couldn't Sync Opportunities", duration: 5000 });
      else if (error instanceof UserFacingError) await this.plainToasts.show(`Couldn't sync ${list.name}`);
      else this.toasts.reportError(error);
      return false;
    }
  }

  private async deleteTasksWithoutOpportunity(companyUuid: string): Promise<void> {
    await this.database.executeSQL(
      `DELETE FROM ${TableName.task} WHERE companyUuid = ? AND relatedDocType = ${TaskDocumentType.opportunity}
         AND relatedDocServerId NOT IN
           (SELECT taskDocId FROM ${TableName.opportunity} WHERE companyUuid = ? AND taskDocId IS NOT NULL)`,
      [companyUuid, companyUuid],
    );
  }

  private async getLookup<T extends object>(table: Table<T>): Promise<T[]> {
    return this.database.read(table, ofCompany(this.companies.requireCurrentCompany()));
  }
}
