import { inject, Service } from '@angular/core';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloEmployeeService } from '../../../services/reference/marlo-employee.service';
import type { TimeSheet, TimeSheetLine } from './time-sheet';
import { addHours, type LineFacts } from './time-sheet-line-rules';
import { TimeSheetStore } from './time-sheet-store';

/** Loads the data from which time sheet lines are calculated. */
@Service()
export class LineFactsLoader {
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly employees = inject(MarloEmployeeService);
  private readonly store = inject(TimeSheetStore);

  async factsFor(sheet: TimeSheet, line: TimeSheetLine): Promise<LineFacts> {
    const company = this.companies.currentCompany()!;
    const { contractId, variationNumber } = line;
    const [employee, variation, otherSheets] = await Promise.all([
      this.employees.getOne(line.employeeId),
      this.contracts.getVariationByNumber(variationNumber, contractId),
      this.store.getUsageByOtherSheets(sheet, contractId, variationNumber),
    ]);
    const itemReferences = variation?.itemReferences ?? [];
    // Older back offices don't say which items take hours.
    const offersAll = !this.companies.serverSupports('purchaseOrders');
    const besides = sheet.lines.filter(
      other => other.uuid !== line.uuid && other.contractId === contractId && other.variationNumber === variationNumber,
    );
    return {
      company,
      employee,
      itemReferences,
      offeredItems: itemReferences.filter(item => offersAll || item.allowTimeSheetPostings),
      elsewhere: addHours(otherSheets, besides),
    };
  }

  /** The cost items of the variations that lines are booked to, by the `uuid` of the line. */
  async itemsOf(lines: readonly TimeSheetLine[]): Promise<Map<string, LineFacts['itemReferences']>> {
    const items = new Map<string, LineFacts['itemReferences']>();
    const variationOf = ({ contractId, variationNumber }: TimeSheetLine) => `${contractId} ${variationNumber}`;
    for (const booked of Map.groupBy(lines, variationOf).values()) {
      const { contractId, variationNumber } = booked[0]!;
      const variation = await this.contracts.getVariationByNumber(variationNumber, contractId);
      for (const { uuid } of booked) items.set(uuid, variation?.itemReferences ?? []);
    }
    return items;
  }
}
