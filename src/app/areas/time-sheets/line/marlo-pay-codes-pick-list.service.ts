import { inject, Service } from '@angular/core';
import { TimeSheetCanAmendRateValue } from '../../../infrastructure/enums/company-parameters';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { PayCode } from '../../../services/reference/employee';
import { MarloEmployeeService } from '../../../services/reference/marlo-employee.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { PickListRefreshPackage } from '../../../services/reference/pick-list-refresh-package';
import { payCodesFor } from '../sheet/pay-rules';
import type { PaymentType } from '../sheet/time-sheet';

/** One employee's codes for payments, or for deductions; an option's value is the pay code. */
@Service()
export class MarloPayCodesPickListService {
  private readonly companies = inject(MarloCompanyService);
  private readonly employees = inject(MarloEmployeeService);
  private readonly employeeList = inject(MarloEmployeesPickListService);

  /** Downloads all employees, as pay codes have no list of their own. If that fails, returns the stored pay codes. */
  async refreshPickList(employeeUuid: string, paymentType: PaymentType): Promise<PickListRefreshPackage<PayCode>> {
    await this.employeeList.getFromServer();
    const payCodes = payCodesFor(paymentType, await this.employees.getOne(employeeUuid));
    return new PickListRefreshPackage(
      this.buildPickListItems(payCodes),
      this.employeeList.getLastRefreshed(),
      payCodes,
    );
  }

  buildPickListItems(payCodes: readonly PayCode[]): PickListItem[] {
    const showsRates = this.companies.currentCompany()?.timeSheetsCanAmendRate === TimeSheetCanAmendRateValue.yes;
    return payCodes.map(
      ({ payCode, description, rate }) =>
        new PickListItem(payCode, description, showsRates && rate !== null ? String(rate) : undefined),
    );
  }
}
