import { inject, Service } from '@angular/core';
import type { Given } from '../../infrastructure/database/table';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { ciEquals } from '../../infrastructure/utils/text';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { usedByUnsent } from '../document/records-in-use';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { childrenMatchedBy, type DownloadedList, recordsMatchedBy } from '../relay/downloaded-list';
import { type Employee, employeeTable, type LegacyPayCode, PayCode, payCodeTable } from './employee';
import { MarloEmployeeService } from './marlo-employee.service';
import { PickList } from './pick-list';
import { PickListItem } from './pick-list-item';

type EmployeeEntry = Omit<Given<Employee>, 'paymentsAndDeductions'> & {
  readonly paymentsAndDeductions?: readonly LegacyPayCode[] | null;
};

function payCodesOf({ paymentsAndDeductions }: EmployeeEntry): Given<PayCode>[] | undefined {
  return paymentsAndDeductions?.map(entry => PayCode.fromServerResponse(entry));
}

/** The employees to choose from; an option's value is the `uuid`, or the staff reference if wanted. */
@Service()
export class MarloEmployeesPickListService extends PickList<Employee, [useRefAsValue?: boolean]> {
  private readonly identities = inject(MarloIdentityService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly storage = inject(MarloEmployeeService);
  protected readonly list: DownloadedList<EmployeeEntry> = {
    name: 'Employees',
    endpoint: Endpoint.getEmployees,
    member: 'Employees',
    nested: [{ member: 'paymentsAndDeductions', mayBeMissing: true }],
    refusal: statusMessage =>
      statusMessage.includes('Login failed for user')
        ? { details: 'Unable to open payroll. Please check your server configuration.' }
        : {},
    rows: recordsMatchedBy('staffReference', employeeTable, {
      isInUse: usedByUnsent.employees,
      children: [childrenMatchedBy(['payCode', 'isDeduction'], payCodeTable, payCodesOf)],
    }),
  };

  /** Downloads the employees with their pay codes. If that fails, shows an error and returns the stored ones. */
  override async getFromServer(): Promise<Employee[]> {
    const employees = (await super.getFromServer().catch(this.toasts.reportError)) ?? (await this.storage.getAll());
    await this.identities.findEmployee();
    return employees;
  }

  buildPickListItems(employees: readonly Employee[], useRefAsValue = false): PickListItem[] {
    const user = this.identities.identity()?.brimleyUserId;
    return employees.map(({ uuid, staffReference, name, accountOnHold }) => {
      const isUser = !!staffReference && ciEquals(staffReference, user);
      return new PickListItem(
        useRefAsValue ? staffReference : uuid,
        isUser ? `${name} (you)` : name,
        undefined,
        accountOnHold ? 'The selected account is on hold.' : undefined,
      );
    });
  }
}
