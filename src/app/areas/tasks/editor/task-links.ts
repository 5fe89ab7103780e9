import { inject, Service, signal } from '@angular/core';
import type { SelectOptions } from '../../../components/mlo-select/field-options';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { ContractVariation, ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractRefreshService } from '../../../services/reference/marlo-contract-refresh.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloItemRefsPickListService } from '../../../services/reference/marlo-item-refs-pick-list.service';
import { MarloVariationsPickListService } from '../../../services/reference/marlo-variations-pick-list.service';
import { MissingLists } from '../../../services/reference/missing-lists';
import type { OpenTaskList } from '../list/open-task-list';
import type { Task } from '../task/task';

/** The cost items of a contract or quotation that a task can be linked to. */
@Service({ autoProvided: false })
export class TaskLinks {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly itemRefList = inject(MarloItemRefsPickListService);
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly missingLists = inject(MissingLists);
  private readonly toasts = inject(MarloToastsService);
  private readonly variationList = inject(MarloVariationsPickListService);

  private contractUuid = '';
  /** The variation whose items are offered. */
  private variationNumber: number | null = null;
  private readonly variations = signal<readonly ContractVariation[] | undefined>(undefined);
  private readonly items = signal<readonly ContractVariationItemReference[] | undefined>(undefined);
  /** Whether the items of a newly chosen variation are still loading. The task can't be saved until then. */
  readonly isChanging = signal(false);

  readonly variationOptions: SelectOptions = {
    options: () => this.variations() && this.variationList.buildPickListItems(this.variations()!),
    refresh: async () => {
      const refresh = this.variationList.refreshPickList(this.contractUuid, false, true);
      const refreshed = await refresh.catch(this.toasts.reportError);
      if (!refreshed) return false;
      this.variations.set(refreshed.rawCollection);
      await this.readItems(); // the download has updated them, too
      return true;
    },
  };
  readonly itemOptions: SelectOptions = {
    options: () => (this.isChanging() ? undefined : this.items() && this.itemRefList.buildPickListItems(this.items()!)),
    refresh: async () => {
      await this.refreshes.refreshItems(this.contractUuid).catch(this.toasts.reportError);
      await this.readItems();
      return true;
    },
  };

  isOffered({ nestedSection, compNew }: Task, list: OpenTaskList): boolean {
    return (
      this.companies.serverSupports('tasksVivovOvevavLinks') &&
      (!nestedSection || compNew) &&
      list.documentType() !== TaskDocumentType.opportunity
    );
  }

  /** Offers the stored variations and items, then updates the items from the back office. */
  async load(variationNumber: number | null, list: OpenTaskList): Promise<void> {
    this.contractUuid = list.document().uuid;
    this.variationNumber = variationNumber;
    const stored = await this.missingLists.refreshOrRetry(
      skipServerCall => this.variationList.refreshPickList(this.contractUuid, skipServerCall, skipServerCall),
      true,
    );
    this.variations.set(stored.rawCollection);
    await this.readItems();
    await this.freshen();
  }

  /**
   * Links the task to another variation, and to its item with the same reference if there is one. If the items can't be
   * loaded, the task stays as it is: a variation must not be saved with an item of another.
   */
  async withVariation(task: Task, variationNumber: number): Promise<Task> {
    this.isChanging.set(true);
    try {
      const items = await this.itemsOrDownload(variationNumber);
      if (!items) return task;
      this.variationNumber = variationNumber;
      this.items.set(items);
      const unlinked = { vivovOvevavVariationNumber: variationNumber, vivovOvevavItemRef: '', vivovOvevavItemNum: 0 };
      return this.withItem(withChanges(task, unlinked), task.vivovOvevavItemRef);
    } finally {
      this.isChanging.set(false);
    }
  }

  /**
   * Links the task to an item of its variation. If there is none with this reference, the task stays as it is: a
   * download can remove an item while the user is choosing it.
   */
  withItem(task: Task, itemReference: string | null): Task {
    const item = this.items()?.find(known => known.itemReference === itemReference);
    if (!item) return task;
    return withChanges(task, { vivovOvevavItemRef: itemReference, vivovOvevavItemNum: item.vivovOvevavItemNum ?? 0 });
  }

  private variationOf(variationNumber: number | null): ContractVariation | undefined {
    return this.variations()?.find(({ number }) => number === variationNumber);
  }

  private async itemsOf(variationNumber: number | null): Promise<ContractVariationItemReference[]> {
    const variation = this.variationOf(variationNumber);
    return variation ? this.contracts.getItemReferencesForVariations([variation.uuid]) : [];
  }

  /** Undefined if the items can't be downloaded. */
  private async itemsOrDownload(variationNumber: number): Promise<ContractVariationItemReference[] | undefined> {
    const stored = await this.itemsOf(variationNumber);
    if (stored.length) return stored;
    const isThere = await this.refreshes.refreshItems(this.contractUuid).catch(this.toasts.reportError);
    return isThere ? this.itemsOf(variationNumber) : undefined;
  }

  /** Updates the items in the background. A failure is only logged, as the user can choose from the stored items. */
  private async freshen(): Promise<void> {
    if (!this.variationOf(this.variationNumber)) return;
    try {
      await this.refreshes.refreshItems(this.contractUuid, { isQuiet: true });
    } catch (error) {
      console.warn('The items that a task can be linked to stay as they are stored', error);
      return;
    }
    await this.readItems();
  }

  /** Offers the stored items, unless the user has chosen another variation meanwhile. */
  private async readItems(): Promise<void> {
    const { variationNumber } = this;
    const items = await this.itemsOf(variationNumber);
    if (variationNumber === this.variationNumber) this.items.set(items);
  }
}
