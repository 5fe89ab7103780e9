import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonMenuButton,
  IonTitle,
  IonToolbar,
  type ViewWillEnter,
} from '@ionic/angular';
import { ListRows } from '../../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloSearchComponent } from '../../../components/mlo-search.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { OpportunityFilterOption } from '../../../infrastructure/enums/list-filters';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { Contract } from '../../../services/reference/contract';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloTasksService, taskListOf } from '../../../services/task-lists/marlo-tasks.service';
import { filterOptionsFor } from '../../opportunities/list/opportunity-filter';
import { ContractRowComponent } from './contract-row.component';
import { findContracts, inOrder } from './find-contracts';

/** The company's contracts or quotations, each of which leads to its tasks. */
@Component({
  selector: 'app-contract-list',
  imports: [
    ContractRowComponent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonMenuButton,
    IonTitle,
    IonToolbar,
    MarloListComponent,
    MarloSearchComponent,
    MarloSelectComponent,
  ],
  templateUrl: './contract-list.page.html',
})
export class ContractListPage implements ViewWillEnter {
  protected readonly identities = inject(MarloIdentityService);
  private readonly pickList = inject(MarloContractsPickListService);
  private readonly tasks = inject(MarloTasksService);
  private readonly once = skipWhileBusy();

  /** Read when the page opens, as the URL changes while a task list is open on top of it. */
  protected readonly isQuoteMode = inject(Router).url.includes('quotes');
  protected readonly kind = this.isQuoteMode ? 'Quotations' : 'Contracts';
  protected readonly filterOptions = filterOptionsFor('Contracts');

  protected readonly contracts = new ListRows<Contract>();
  protected readonly searchString = signal('');
  protected readonly filter = signal<OpportunityFilterOption>(OpportunityFilterOption.open);
  protected readonly displayedContracts = computed(() => {
    const filter = this.isQuoteMode ? OpportunityFilterOption.all : this.filter();
    return this.contracts.all() && findContracts(this.contracts.all()!, this.searchString(), filter);
  });
  /** The `uuid` of the one that was opened last. */
  protected readonly activeContract = signal('');

  ionViewWillEnter(): void {
    void this.load(true);
  }

  protected readonly refresh = (): Promise<void> => this.load(false);

  private load(skipServerCall: boolean): Promise<void> {
    return this.contracts.load(async () => {
      const { rawCollection, refreshDate } = this.isQuoteMode
        ? await this.pickList.refreshQuotesPickList(skipServerCall)
        : await this.pickList.refreshPickList(skipServerCall);
      // Until the first download, the device only knows the contracts of unsent documents. Showing these few would look
      // as if the company had no others.
      return refreshDate ? inOrder(rawCollection) : [];
    });
  }

  protected openTasks(contract: Contract): Promise<void> {
    this.activeContract.set(contract.uuid);
    return this.once(() => this.tasks.goToTasksPage(taskListOf(contract)));
  }
}
