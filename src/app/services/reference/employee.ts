import { immerable } from 'immer';
import { figure, flag, type Given, number, orNone, Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';

export class Employee {
  static readonly [immerable] = true;
  uuid = uuid();
  staffReference = '';
  name = '';
  defaultLineType = '';
  defaultItemReference = '';
  defaultPayCode: number | null = null;
  defaultCostRate = 0;
  accountOnHold = false;
  companyUuid = '';
  /** Empty when not loaded. */
  paymentsAndDeductions: PayCode[] = [];
}

/** A payment or deduction of an employee. */
export class PayCode {
  static readonly [immerable] = true;
  uuid = uuid();
  employeeUuid = '';
  payCode = 0;
  description = '';
  quantity = 0;
  /** Null if the user has to enter it. */
  rate: number | null = null;
  taxFlag = false;
  nicFlag = false;
  deduction = false;

  /** Null for codes such as expenses, whose amount the user enters. They come without a rate, or with 0 or 1. */
  get fixedRate(): number | null {
    return this.rate && this.rate !== 1 ? this.rate : null;
  }

  static fromServerResponse(entry: LegacyPayCode): Given<PayCode> {
    return {
      payCode: entry.PayCode,
      description: entry.Description,
      quantity: entry.Quantity,
      rate: entry.Rate,
      taxFlag: entry.TaxFlag ?? false,
      nicFlag: entry.NICFlag ?? false,
      deduction: entry.Deduction ?? false,
    };
  }
}

/** A pay code as the back office's payroll writes it. */
export interface LegacyPayCode {
  readonly PayCode?: number;
  readonly Description?: string;
  readonly Quantity?: number;
  readonly Rate?: number | null;
  readonly TaxFlag?: boolean;
  readonly NICFlag?: boolean;
  readonly Deduction?: boolean;
}

export const employeeTable = new Table(
  TableName.employee,
  () => new Employee(),
  column => ({
    uuid: column('uuid', text),
    staffReference: column('staffReference', text),
    name: column('name', text),
    defaultLineType: column('defaultLineType', text),
    defaultItemReference: column('defaultItemReference', text),
    defaultPayCode: column('defaultPayCode', orNone(number)),
    defaultCostRate: column('defaultCostRate', number),
    accountOnHold: column('accountOnHold', flag),
    companyUuid: column('companyUuid', text),
  }),
);

export const payCodeTable = new Table(
  TableName.payCode,
  () => new PayCode(),
  column => ({
    uuid: column('uuid', text),
    employeeUuid: column('employeeUuid', text),
    payCode: column('payCode', number),
    description: column('description', text),
    quantity: column('quantity', number),
    rate: column('rate', figure),
    taxFlag: column('taxFlag', flag),
    nicFlag: column('nicFlag', flag),
    isDeduction: column('deduction', flag),
  }),
  'employeeUuid',
);
