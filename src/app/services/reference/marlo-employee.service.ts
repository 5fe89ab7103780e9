import { Service } from '@angular/core';
import { CompanyRecords, firstOf } from '../account/company-records';
import { type Employee, employeeTable, payCodeTable } from './employee';

/** The current company's employees, each with its pay codes unless these are skipped. */
@Service()
export class MarloEmployeeService extends CompanyRecords<Employee> {
  protected readonly table = employeeTable;
  protected override readonly children = { paymentsAndDeductions: payCodeTable };
  override readonly stamp = 'teamMembersRefreshed';

  override getAll(skipChildCollections = false): Promise<Employee[]> {
    return this.withPayCodes(super.getAll(), skipChildCollections);
  }

  /** Searches all companies and ignores case. */
  getOne(uuid: string, skipChildCollections = false): Promise<Employee | null> {
    const found = this.getFromAnyCompany('uuid = ? COLLATE NOCASE', uuid);
    return firstOf(this.withPayCodes(found, skipChildCollections));
  }

  /** The current company's employee with this staff reference. Ignores case. */
  getOneByStaffReference(staffReference: string, skipChildCollections = false): Promise<Employee | null> {
    const found = this.getWhere('staffReference = ? COLLATE NOCASE', staffReference);
    return firstOf(this.withPayCodes(found, skipChildCollections));
  }

  private async withPayCodes(found: Promise<Employee[]>, skipChildCollections: boolean): Promise<Employee[]> {
    return skipChildCollections ? found : this.readChildren(await found);
  }
}
