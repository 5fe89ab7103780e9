import { immerable } from 'immer';
import { code, figure, flag, type Kind, number, orNone, Table, text } from '../../../infrastructure/database/table';
import { ContractType } from '../../../infrastructure/enums/orders';
import { TableName } from '../../../infrastructure/enums/table-name';
import { localMoment } from '../../../infrastructure/utils/dates';
import { roundTo, withoutNoise } from '../../../infrastructure/utils/money';
import { uuid } from '../../../infrastructure/utils/uuid';
import { minutesOf, timeOfDay } from './time-of-day';

/** Whether a line adds to somebody's pay or takes from it. */
export const PaymentType = { payment: 'P', deduction: 'D' } as const;
export type PaymentType = (typeof PaymentType)[keyof typeof PaymentType];

/** The hours of one tax week. Its lines are loaded separately. */
export class TimeSheet {
  static readonly [immerable] = true;
  uuid = uuid();
  /** A copy of `uuid` that is stored but not used. */
  id = this.uuid;
  /** The `uuid` of the employee whose sheet it is. */
  employeeId = '';
  displayName = '';
  date = localMoment(new Date());
  /** The tax week of the date; 0 without one. */
  weekNumber = 0;
  internalReference = '';
  /** Shown to the user as "Time Sheet Reference". */
  description = '';
  documentChecked = false;
  note = '';
  _hasBeenSent = false;
  _isDirty = false;
  _isNew = true;
  _wasMovedManually = false;
  companyUuid = '';
  lines: TimeSheetLine[] = [];
}

export class TimeSheetLine {
  static readonly [immerable] = true;
  uuid = uuid();
  id = this.uuid;
  timeSheetUuid = '';
  /** The `uuid` of the employee who worked these hours: in a gang's sheet each line has its own. */
  employeeId = '';
  date = '';
  /** The `uuid` of the contract. */
  contractId = '';
  contractNumber = '';
  contractType: ContractType | null = null;
  siteReference = '';
  /** 0 is the main works. */
  variationNumber: number | null = null;
  itemReference: string | null = null;
  lineType = '';
  description = '';
  hours: number | null = null;
  /** 0 is none. */
  payCode: number | null = null;
  /** Pounds per hour. 0 is a valid rate; null is none. */
  rate: number | null = null;
  units = '';
  text = '';
  paymentType: PaymentType = PaymentType.payment;
  total: number | null = null;
  _isNew = true;
  _qtyExceedsEstimate = false;
  _costExceedsEstimate = false;
  /** Start and end as "HH:mm", if the hours were calculated from them. */
  startTime = '';
  endTime = '';

  /** Typed hours are shown unchanged. Calculated ones, such as 0.3333333333333333, are rounded to two decimals. */
  get shownHours(): number | null {
    const { hours } = this;
    return hours === null || hours === withoutNoise(hours) ? hours : roundTo(hours);
  }

  /** Complete enough for the sheet to be saved. */
  get _isValid(): boolean {
    return (
      !!this.contractId &&
      this.variationNumber !== null &&
      (this.hours ?? 0) > 0 &&
      this.itemReference !== null &&
      this.rate !== null
    );
  }
}

/** Older versions worked out some times as "9:15" or "24:30". */
const time: Kind<string> = {
  read: value => {
    const minutes = minutesOf(String(value ?? ''));
    return minutes === null ? '' : timeOfDay(minutes);
  },
  write: value => value,
};

/** A stored line is never new, as only finished lines are stored. */
const isNew: Kind<boolean> = { read: () => false, write: flag.write };

export const timeSheetTable = new Table(
  TableName.timeSheet,
  () => new TimeSheet(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    employeeId: column('employeeId', text),
    displayName: column('displayName', text),
    date: column('date', text),
    weekNumber: column('weekNumber', number),
    internalReference: column('internalReference', text),
    description: column('description', text),
    documentChecked: column('documentChecked', flag),
    note: column('note', text),
    hasBeenSent: column('_hasBeenSent', flag),
    isDirty: column('_isDirty', flag),
    isNew: column('_isNew', flag),
    wasMovedManually: column('_wasMovedManually', flag),
    companyUuid: column('companyUuid', text),
  }),
);

export const timeSheetLineTable = new Table(
  TableName.timeSheetLine,
  () => new TimeSheetLine(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', text),
    timeSheetUuid: column('timeSheetUuid', text),
    employeeId: column('employeeId', text),
    date: column('date', text),
    contractId: column('contractId', text),
    contractNumber: column('contractNumber', text),
    contractType: column('contractType', orNone(code(ContractType))),
    siteReference: column('siteReference', text),
    variationNumber: column('variationNumber', orNone(number)),
    itemReference: column('itemReference', orNone(text)),
    lineType: column('lineType', text),
    description: column('description', text),
    hours: column('hours', figure),
    payCode: column('payCode', orNone(number)),
    rate: column('rate', figure),
    units: column('units', text),
    lineText: column('text', text),
    paymentType: column('paymentType', code(PaymentType)),
    total: column('total', figure),
    isNew: column('_isNew', isNew),
    qtyExceedsEstimate: column('_qtyExceedsEstimate', flag),
    costExceedsEstimate: column('_costExceedsEstimate', flag),
    startTime: column('startTime', time),
    endTime: column('endTime', time),
  }),
  'timeSheetUuid',
);
