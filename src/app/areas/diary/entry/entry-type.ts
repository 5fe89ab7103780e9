import { text, Table } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import { uuid } from '../../../infrastructure/utils/uuid';

/** The built-in types, in upper case. Companies also have categories of their own. */
export const DiaryEntryType = {
  custom: 'CUSTOM',
  meeting: 'MEETING',
  cscs: 'CSCS',
  supplierInsurance: 'SUPPLIER INS',
  progressNote: 'PROGRESS NOTE',
  clientBilling: 'CLIENT BILLING',
  opportunityClose: 'OPP CLOSE DATE',
  opportunityDecision: 'OPP DECISION DATE',
  opportunityReturn: 'OPP RETURN DATE',
  subConRetention: 'S/C RETENTION',
  task: 'TASK',
} as const;

/** The prefix of the types that stand for a company's own categories. */
export const customPrefix = 'CUSTOM_';

export const opportunityEventTypes: ReadonlySet<string> = new Set([
  DiaryEntryType.opportunityReturn,
  DiaryEntryType.opportunityClose,
  DiaryEntryType.opportunityDecision,
]);

export function isCustomType(type: string): boolean {
  const name = type.toUpperCase();
  return name === DiaryEntryType.custom || name.startsWith(customPrefix);
}

/** Whether entries of a type can be moved. The others take their date from the record they stand for. */
export function entryTypeIsMovable(type: string): boolean {
  return isCustomType(type) || type.toUpperCase() === DiaryEntryType.meeting;
}

/** The colour of a company's entries of one type. */
export class EventTypeColor {
  uuid = uuid();
  type = '';
  color = '';
  companyUuid = '';
}

export const eventTypeColorTable = new Table(
  TableName.diaryColor,
  () => new EventTypeColor(),
  column => ({
    uuid: column('uuid', text),
    entryType: column('type', text),
    entryColour: column('color', text),
    companyUuid: column('companyUuid', text),
  }),
);
