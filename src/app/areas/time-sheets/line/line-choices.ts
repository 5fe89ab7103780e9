import { computed, inject, Service, signal, type WritableSignal } from '@angular/core';
import { ContractChoices } from '../../../components/contract-choices';
import { FieldOptions, type SelectOptions } from '../../../components/mlo-select/field-options';
import { TimeSheetCanAmendRateValue } from '../../../infrastructure/enums/company-parameters';
import { withChanges } from '../../../infrastructure/utils/changes';
import { oneAfterAnother } from '../../../infrastructure/utils/concurrency';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { MarloItemRefsPickListService } from '../../../services/reference/marlo-item-refs-pick-list.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { LineFactsLoader } from '../sheet/line-facts';
import { payCodesFor } from '../sheet/pay-rules';
import type { TimeSheet, TimeSheetLine } from '../sheet/time-sheet';
import { refreshed, withContract, withEmployee, withVariation } from '../sheet/time-sheet-line-changes';
import type { LineFacts } from '../sheet/time-sheet-line-rules';

/**
 * Options and data for the line editor. Loaded when it opens, and again when the employee, contract or variation
 * changes. Such changes run one after the other.
 */
@Service({ autoProvided: false })
export class LineChoices extends ContractChoices {
  private readonly factsLoader = inject(LineFactsLoader);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  private readonly itemRefList = inject(MarloItemRefsPickListService);

  private sheet!: TimeSheet;
  private line!: WritableSignal<TimeSheetLine>;
  private readonly enqueue = oneAfterAnother();
  private readonly choicesUnderWay = signal(0);

  /** None until everything has been read. */
  readonly facts = signal<LineFacts | undefined>(undefined);
  readonly isReading = computed(() => this.choicesUnderWay() > 0);

  readonly employees = new FieldOptions(
    skipServerCall => this.employeeList.refreshPickList(skipServerCall),
    () => this.readAgain(),
  );
  readonly items: SelectOptions = {
    options: () => this.itemRefList.buildPickListItems(this.facts()?.offeredItems ?? []),
    refresh: async () => {
      await this.itemRefList.download(this.line().contractId);
      await this.readAgain();
      return true;
    },
  };
  readonly payCodes: SelectOptions = {
    options: () => payCodeOptions(this.line(), this.facts()),
    refresh: () => this.employees.refresh(), // pay codes come with the employees
  };

  async load(sheet: TimeSheet, line: WritableSignal<TimeSheetLine>): Promise<LineFacts> {
    Object.assign(this, { sheet, line });
    const { contractId } = line();
    const lists = Promise.all([this.employees.load(), this.contracts.load()]);
    // A line that has a contract can be edited while the lists are being downloaded.
    await (contractId ? this.offerVariationsOf(contractId) : lists);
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
      const [contract, variationNumber] = await this.offerVariationsOf(contractId);
      if (!contract) return;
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

  protected override variationsRefreshed(): Promise<void> {
    return this.readAgain();
  }

  private choose(choice: () => Promise<void>): Promise<void> {
    this.choicesUnderWay.update(count => count + 1);
    return this.enqueue(choice).finally(() => this.choicesUnderWay.update(count => count - 1));
  }

  private async read(line: TimeSheetLine): Promise<LineFacts> {
    let facts = await this.factsLoader.factsFor(this.sheet, line);
    const lacksItems = !this.sheet._hasBeenSent && line.variationNumber !== null && !facts.itemReferences.length;
    if (lacksItems && (await this.missingLists.shouldRetryEmptyList())) {
      await this.itemRefList.download(line.contractId);
      facts = await this.factsLoader.factsFor(this.sheet, line);
    }
    this.facts.set(facts);
    return facts;
  }

  /** Updates the line after a download. Queued, as the user may have closed the list and made another choice. */
  private readAgain(): Promise<void> {
    return this.choose(async () => {
      const before = this.facts()!;
      const facts = await this.read(this.line());
      if (!this.sheet._hasBeenSent) this.line.update(line => refreshed(line, before, facts));
    });
  }
}

function payCodeOptions({ paymentType }: TimeSheetLine, facts: LineFacts | undefined): PickListItem[] {
  const showsRates = facts?.company.timeSheetsCanAmendRate === TimeSheetCanAmendRateValue.yes;
  return payCodesFor(paymentType, facts?.employee ?? null).map(
    ({ payCode, description, rate }) =>
      new PickListItem(payCode, description, showsRates && rate !== null ? String(rate) : undefined),
  );
}
