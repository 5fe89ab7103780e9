import { text, Table } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import { uuid } from '../../../infrastructure/utils/uuid';

/** The types that the app knows, in capitals. Every company has categories of its own besides. */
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

/** What the type of a company's own category begins with. */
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

/** Whether an entry may be put at another time; the others follow what they stand for. */
export function entryTypeIsMovable(type: string): boolean {
  return isCustomType(type) || type.toUpperCase() === DiaryEntryType.meeting;
}

/** In which colour a company's entries of a type are shown. */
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
