import { computed, inject, Service, signal } from '@angular/core';
import { FieldOptions, type SelectOptions } from '../../../components/mlo-select/field-options';
import { ContractType } from '../../../infrastructure/enums/orders';
import { withChanges } from '../../../infrastructure/utils/changes';
import { ciEquals } from '../../../infrastructure/utils/text';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Contract } from '../../../services/reference/contract';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloCustomersPickListService } from '../../../services/reference/marlo-customers-pick-list.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { MarloSuppliersPickListService } from '../../../services/reference/marlo-suppliers-pick-list.service';
import { MissingLists } from '../../../services/reference/missing-lists';
import { PickListItem } from '../../../services/reference/pick-list-item';
import type { DiaryEntry } from '../entry/diary-entry';
import { MarloDiaryService } from '../entry/marlo-diary.service';
import { customPrefix } from '../entry/entry-type';

/** Quoted or minor works, by the letters that their contracts' names begin with. */
export type ContractFilter = 'Q' | 'M' | null;

/** The options of the entry form. */
@Service({ autoProvided: false })
export class EntryChoices {
  private readonly contractList = inject(MarloContractsPickListService);
  private readonly customerList = inject(MarloCustomersPickListService);
  private readonly diary = inject(MarloDiaryService);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  private readonly missingLists = inject(MissingLists);
  private readonly supplierList = inject(MarloSuppliersPickListService);
  private readonly toasts = inject(MarloToastsService);
  private readonly company = inject(MarloCompanyService).currentCompany;

  readonly useMinorWorks = computed(() => !!this.company()?.useMinorWorks);
  readonly categories = computed(() =>
    this.diary.customColors().map(({ type }) => new PickListItem(type, type.replace(customPrefix, ''))),
  );
  readonly employees = new FieldOptions(skipServerCall => this.employeeList.refreshPickList(skipServerCall, true));
  readonly suppliers = new FieldOptions(skipServerCall => this.supplierList.refreshPickList(skipServerCall, true));
  readonly customers = new FieldOptions(skipServerCall => this.customerList.refreshPickList(skipServerCall, true));

  readonly contractFilter = signal<ContractFilter>(null);
  private readonly allContracts = signal<readonly Contract[] | undefined>(undefined);
  /** With minor works, only contracts of the chosen type: numbers are unique only within a type. */
  readonly contracts = computed(() => {
    const contracts = this.allContracts() ?? [];
    return this.useMinorWorks() ? contracts.filter(contract => kindOf(contract) === this.contractFilter()) : contracts;
  });
  readonly contractOptions: SelectOptions = {
    /** Waits for the customers, too: choosing a contract also selects its customer. */
    options: () =>
      this.customers.options() && this.allContracts() && this.contractList.buildPickListItems(this.contracts()),
    refresh: async () => {
      const contracts = await this.downloadContracts();
      if (contracts) this.allContracts.set(contracts);
      return !!contracts;
    },
  };

  private isLoaded = false;

  /** Loads the lists once per dialog, so that a failed download is not repeated on every edit. */
  async load(entry: DiaryEntry): Promise<void> {
    this.selectContractType(entry);
    if (this.isLoaded) return;
    this.isLoaded = true;
    const lists = [this.employees, this.suppliers, this.customers].map(list => list.load());
    await Promise.all([...lists, this.loadContracts(entry)]).catch(this.toasts.reportError);
  }

  private async loadContracts(entry: DiaryEntry): Promise<void> {
    const stored = await this.contractList.refreshPickList(true);
    const isMissing = !stored.refreshDate && (await this.missingLists.canBeDownloaded());
    const downloaded = isMissing ? await this.downloadContracts() : undefined;
    this.allContracts.set(downloaded ?? stored.rawCollection);
    this.selectContractType(entry);
  }

  /** Selects the type of the entry's contract, if it has one. */
  selectContractType({ quoteNo, refNo }: DiaryEntry): void {
    const contracts = this.allContracts() ?? [];
    const linked = quoteNo ? contracts.filter(({ quoteNumber }) => quoteNumber === quoteNo) : [];
    const contract = linked.find(({ contractNumber }) => contractNumber === refNo) ?? linked[0];
    if (contract) this.contractFilter.set(kindOf(contract));
  }

  /** Undefined on failure, after telling the user. */
  private async downloadContracts(): Promise<Contract[] | undefined> {
    return (await this.contractList.refreshPickList(false).catch(this.toasts.reportError))?.rawCollection;
  }

  /** Corrects the case of the employee's reference: the user's own is only known in lower case. */
  withStoredReference(entry: DiaryEntry): DiaryEntry {
    const employee = this.employees.options()?.find(({ value }) => ciEquals(value, entry.arrangedFor));
    return employee ? withChanges(entry, { arrangedFor: String(employee.value) }) : entry;
  }
}

function kindOf({ contractType }: Contract): ContractFilter {
  return contractType === ContractType.quoted ? 'Q' : 'M';
}
