import { inject, Service, signal } from '@angular/core';
import { ApprovalDocumentSource } from '../../../infrastructure/enums/approvals';
import { TimeSheetCanAmendRateValue } from '../../../infrastructure/enums/company-parameters';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Approval } from './approval';
import { ApprovalStore } from './approval-store';

/** Downloads, removes and opens the documents that wait for approval. */
@Service()
export class MarloApprovalsService {
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly modals = inject(MarloModalService);
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly store = inject(ApprovalStore);
  private readonly toasts = inject(MarloToastsService);

  private readonly once = skipWhileBusy();

  /** The `uuid`s of busy documents, each repeated for every task in progress. */
  private readonly busy = signal<readonly string[]>([]);
  /** The `approveListID`s of removed documents, by `uuid`. A recalled order gets a new one when it is sent again. */
  private readonly deleted = signal<ReadonlyMap<string, number>>(new Map());

  /** Downloads the current company's list. If that fails, tells the user and returns false. */
  async getListFromServer(): Promise<boolean> {
    try {
      const company = this.companies.requireCurrentCompany();
      const before = await this.store.getStored(company);
      await this.store.download();
      const now = await this.store.getStored(company);
      this.tellRemoved([...before.values()].filter(one => !now.has(one.uuid) && !this.isDeleted(one)).length);
      return true;
    } catch (error) {
      if (!(error instanceof ReportedError)) await this.plainToasts.show('Failed to update Document List');
      return false;
    }
  }

  /** Shows a hint, since other toasts close open dialogs: the user may be typing the reason for a rejection. */
  private tellRemoved(count: number): void {
    if (!count) return;
    const message =
      count === 1
        ? 'A document was removed from the Approvals process and no longer requires your action'
        : `${count} documents were removed from the Approvals process and no longer require your action`;
    this.toasts.hint('Documents Removed', message);
  }

  getAll(): Promise<Approval[]> {
    return this.store.getAll();
  }

  isBusy({ uuid }: Approval): boolean {
    return this.busy().includes(uuid);
  }

  /** Marks the document as busy until the work has ended. */
  async whileBusy<T>({ uuid }: Approval, work: () => Promise<T>): Promise<T> {
    this.busy.update(busy => [...busy, uuid]);
    try {
      return await work();
    } finally {
      this.busy.update(busy => busy.toSpliced(busy.indexOf(uuid), 1));
    }
  }

  /** Whether it was removed from this device after the list was read. */
  isDeleted({ uuid, approveListID }: Approval): boolean {
    return this.deleted().get(uuid) === approveListID;
  }

  /** Removes the document from this device. Rejects on failure. */
  async deleteOne(approval: Approval): Promise<void> {
    await this.store.deleteOne(approval.uuid);
    this.hide(approval);
  }

  /**
   * For a recalled document. If deleting it fails, shows an error instead of rejecting, since it has been recalled all
   * the same, and hides it, so that nobody acts on it again.
   */
  async forget(approval: Approval): Promise<void> {
    this.hide(approval);
    await this.store.deleteOne(approval.uuid).catch(this.toasts.reportError);
  }

  private hide({ uuid, approveListID }: Approval): void {
    this.deleted.update(deleted => new Map(deleted).set(uuid, approveListID));
  }

  /** Downloads the document's lines again. Tells the user if that fails or if there are none. */
  downloadDocument(approval: Approval): Promise<void> {
    return this.whileBusy(approval, async () => {
      try {
        await this.store.downloadLines(approval);
        if (!(await this.hasDetails(approval))) this.toasts.info('No Details', 'This document has no lines to show');
      } catch (error) {
        this.toasts.reportError(error);
      }
    });
  }

  /** Downloads the document's lines, and shows it unless the user has gone on to something else in the meantime. */
  async downloadAndOpen(approval: Approval): Promise<void> {
    const { isSamePage } = this.contexts.capture();
    await this.downloadDocument(approval);
    if (isSamePage() && !(await this.modals.getTop())) await this.open(approval);
  }

  async hasDetails(approval: Approval): Promise<boolean> {
    return (await this.store.getDocumentLines(approval)).length > 0;
  }

  /** Shows the document, if its lines are on this device. */
  async open(approval: Approval): Promise<void> {
    const [document, { ApprovalPreviewPage }] = await this.whileBusy(approval, () =>
      Promise.all([this.store.getOne(approval), import('../preview/approval-preview.page')]),
    );
    if (document?.details.length) await this.present(ApprovalPreviewPage, document);
  }

  /** Shows who has decided what. */
  openHistory(approval: Approval): Promise<void> {
    return this.whileBusy(approval, async () => {
      const { ApprovalHistoryPage } = await import('../chain/approval-history.page');
      await this.present(ApprovalHistoryPage, approval);
    });
  }

  openAttachmentPage(approval: Approval): Promise<void> {
    return this.whileBusy(approval, async () => {
      const { ApprovalAttachmentsPage } = await import('../attachments/approval-attachments.page');
      await this.present(ApprovalAttachmentsPage, approval);
    });
  }

  private async present(component: object, approval: Approval): Promise<void> {
    await this.once(async () => {
      const modal = await this.modals.create({ component: component as never, componentProps: { approval } });
      await modal.present();
    });
  }

  /** Rates and costs are hidden only for time sheets, if the company doesn't let users change them. */
  showRate({ documentSource, companyUuid }: Approval): boolean {
    const company = this.companies.companies().find(({ uuid }) => uuid === companyUuid);
    return (
      documentSource !== ApprovalDocumentSource.timeSheet ||
      company?.timeSheetsCanAmendRate === TimeSheetCanAmendRateValue.yes
    );
  }
}
