import { Service } from '@angular/core';
import { CompanyRecords, firstOf } from '../account/company-records';
import { type Employee, employeeTable, payCodeTable } from './employee';

/** The current company's employees. Pay codes are only read where they are needed, as there can be many. */
@Service()
export class MarloEmployeeService extends CompanyRecords<Employee> {
  protected readonly table = employeeTable;
  protected override readonly children = { paymentsAndDeductions: payCodeTable };
  override readonly stamp = 'teamMembersRefreshed';

  async getAllWithPayCodes(): Promise<Employee[]> {
    return this.readChildren(await this.getAll());
  }

  /** Searches all companies and ignores case. Loads the pay codes too. */
  async getOne(uuid: string): Promise<Employee | null> {
    return firstOf(this.readChildren(await this.getFromAnyCompany('uuid = ? COLLATE NOCASE', uuid)));
  }

  /** The current company's employee with this staff reference. Ignores case. */
  getOneByStaffReference(staffReference: string): Promise<Employee | null> {
    return firstOf(this.getWhere('staffReference = ? COLLATE NOCASE', staffReference));
  }
}
