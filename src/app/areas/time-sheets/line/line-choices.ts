import { computed, inject, Service, signal, type WritableSignal } from '@angular/core';
import { FieldOptions, type PulledField } from '../../../components/mlo-select/field-options';
import { withChanges } from '../../../infrastructure/utils/changes';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloContractRefreshService } from '../../../services/reference/marlo-contract-refresh.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { MarloItemRefsPickListService } from '../../../services/reference/marlo-item-refs-pick-list.service';
import { MarloVariationsPickListService } from '../../../services/reference/marlo-variations-pick-list.service';
import { PickListRefreshPackage } from '../../../services/reference/pick-list-refresh-package';
import { EmptyListRetry } from '../../../services/reference/empty-list-retry';
import { LineFactsLoader } from '../sheet/line-facts';
import { payCodesFor } from '../sheet/pay-rules';
import type { TimeSheet, TimeSheetLine } from '../sheet/time-sheet';
import { withContract, withEmployee, withVariation } from '../sheet/time-sheet-line-changes';
import { type LineFacts, recalculate } from '../sheet/time-sheet-line-rules';
import { MarloPayCodesPickListService } from './marlo-pay-codes-pick-list.service';

/**
 * Options and data for the line editor. Loaded when it opens, and again when the employee, contract or variation
 * changes. Such changes run one after the other.
 */
@Service({ autoProvided: false })
export class LineChoices {
  private readonly contractStore = inject(MarloContractService);
  private readonly factsLoader = inject(LineFactsLoader);
  private readonly identities = inject(MarloIdentityService);
  private readonly refreshes = inject(MarloContractRefreshService);
  private readonly emptyListRetry = inject(EmptyListRetry);
  private readonly toasts = inject(MarloToastsService);
  private readonly contractList = inject(MarloContractsPickListService);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  private readonly itemRefList = inject(MarloItemRefsPickListService);
  private readonly payCodeList = inject(MarloPayCodesPickListService);
  private readonly variationList = inject(MarloVariationsPickListService);

  private sheet!: TimeSheet;
  private line!: WritableSignal<TimeSheetLine>;
  /** Whose variations are offered. */
  private contractId = '';
  private lastChoice = Promise.resolve();
  private readonly choicesUnderWay = signal(0);

  /** None until everything has been read. */
  readonly facts = signal<LineFacts | undefined>(undefined);
  readonly isReading = computed(() => this.choicesUnderWay() > 0);

  readonly employees = new FieldOptions(skipServerCall => this.employeeList.refreshPickList(skipServerCall));
  readonly contracts = new FieldOptions(skipServerCall => this.contractList.refreshPickList(skipServerCall));
  readonly variations = new FieldOptions(skipServerCall => this.refreshVariations(skipServerCall));
  readonly itemRefPickList = computed(() => this.itemRefList.buildPickListItems(this.facts()?.offeredItems ?? []));
  readonly payCodePickList = computed(() =>
    this.payCodeList.buildPickListItems(payCodesFor(this.line().paymentType, this.facts()?.employee ?? null)),
  );

  async load(sheet: TimeSheet, line: WritableSignal<TimeSheetLine>): Promise<LineFacts> {
    Object.assign(this, { sheet, line, contractId: line().contractId });
    await Promise.all([this.employees.load(), this.contracts.load(), this.contractId && this.variations.load()]);
    return this.read(line());
  }

  employeeChanged(employeeId: string): Promise<void> {
    return this.choose(async () => {
      const facts = await this.read(withChanges(this.line(), { employeeId }));
      this.line.update(line => withEmployee(line, employeeId, facts));
    });
  }

  contractChanged(contractId: string): Promise<void> {
    return this.choose(async () => {
      const contract = await this.contractStore.getOne(contractId, { skipChildCollections: true });
      if (!contract) return;
      this.contractId = contractId;
      await this.variations.load();
      const hasMainVariation = this.variations.options()?.some(({ value }) => Number(value) === 0);
      const variationNumber = hasMainVariation ? 0 : null;
      const facts = await this.read(withChanges(this.line(), { contractId, variationNumber }));
      this.line.update(line => withContract(line, contract, variationNumber, facts));
    });
  }

  variationChanged(variationNumber: number): Promise<void> {
    return this.choose(async () => {
      const facts = await this.read(withChanges(this.line(), { variationNumber }));
      this.line.update(line => withVariation(line, variationNumber, facts));
    });
  }

  // The user can close a list that is being downloaded, and finish the line meanwhile.

  async refreshEmployees(field: PulledField): Promise<void> {
    await this.employees.refresh(field);
    await this.readAgain();
  }

  async refreshVariationPickList(field: PulledField): Promise<void> {
    await this.variations.refresh(field);
    await this.readAgain();
  }

  /** If the download fails, shows the error and offers the stored items. */
  async refreshItemRefPickList(field: PulledField): Promise<void> {
    await this.downloadItems();
    await this.readAgain();
    await field.updateOptions(new PickListRefreshPackage(this.itemRefPickList()));
  }

  async refreshPayCodePickList(field: PulledField): Promise<void> {
    const { employeeId, paymentType } = this.line();
    const refreshed = await this.payCodeList.refreshPickList(employeeId, paymentType);
    await this.readAgain();
    await field.updateOptions(refreshed);
  }

  private choose(choice: () => Promise<void>): Promise<void> {
    this.choicesUnderWay.update(count => count + 1);
    const run = this.lastChoice.then(choice).finally(() => this.choicesUnderWay.update(count => count - 1));
    this.lastChoice = run.catch(() => undefined); // errors reach the caller through `run`
    return run;
  }

  private async read(line: TimeSheetLine): Promise<LineFacts> {
    let facts = await this.factsLoader.factsFor(this.sheet, line);
    const mayAsk = !this.sheet._hasBeenSent && this.identities.identity()?.hasContinuousOnlineAccess;
    if (mayAsk && line.variationNumber !== null && !facts.itemReferences.length) {
      await this.downloadItems();
      facts = await this.factsLoader.factsFor(this.sheet, line);
    }
    this.facts.set(facts);
    return facts;
  }

  /** Recalculates the line with the data of a new download. */
  private readAgain(): Promise<void> {
    return this.choose(async () => {
      const facts = await this.read(this.line());
      if (!this.sheet._hasBeenSent) this.line.update(line => recalculate(line, facts));
    });
  }

  private async downloadItems(): Promise<void> {
    try {
      const contract = await this.contractStore.getOne(this.contractId, { skipChildCollections: true });
      if (contract) await this.refreshes.refreshVariations(contract, 'Item References');
    } catch (error) {
      this.toasts.reportError(error);
    }
  }

  private refreshVariations(skipServerCall: boolean) {
    const { contractId } = this;
    return this.emptyListRetry.refresh(skip => this.variationList.refreshPickList(contractId, skip), skipServerCall);
  }
}
