import { immerable } from 'immer';
import { figure, type Given, type Kind, number, orNoneIfEmpty, Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { stringIsNullOrEmpty } from '../../infrastructure/utils/text';
import { uuid } from '../../infrastructure/utils/uuid';
import { dateOrNone } from './date-or-none';

/** A chance of work in the sales pipeline, from the first call to its completion. */
export class Opportunity {
  static readonly [immerable] = true;
  uuid = uuid();
  companyUuid = '';
  /** The back office's id; 0 until it has the opportunity. */
  id = 0;
  rowVersion = 0;
  itemNumber = 0;
  oppNumber = '';
  jobName = '';
  address1 = '';
  address2 = '';
  address3 = '';
  address4 = '';
  address5 = '';
  address6 = '';
  /** Whether the client is one of the company's customers, named by `clientRef`. */
  useClientRef = false;
  clientRef = '';
  clientName = '';
  clientAddress1 = '';
  clientAddress2 = '';
  clientAddress3 = '';
  clientAddress4 = '';
  clientAddress5 = '';
  clientAddress6 = '';
  clientContact = '';
  clientTelephone = '';
  returnDate: string | null = null;
  decisionDate: string | null = null;
  estimatedCloseDate: string | null = null;
  estimatedRevenue: number | null = null;
  estimatedCosts: number | null = null;
  /** The mark-up on the costs, in per cent. */
  estimatedMargin = 0;
  /** The staff reference of an employee. */
  assignedTo = '';
  statusRef = '';
  stageRef = '';
  /** Left out of the totals of the pipeline. */
  exclude = false;
  noteNumber = 0;
  quoteNumber = 0;
  dupParentJobNumber = '';
  dupParentId = 0;
  dupRootJobNumber = '';
  dupRootId = 0;
  returnDone = false;
  decisionDone = false;
  closeDone = false;
  complete = false;
  level = 0;
  startDate: string | null = null;
  endDate: string | null = null;
  notes = '';
  /** How the enquiry came in. */
  methodRef = '';
  completionReasonRef = '';
  functionType = '';
  quoteRef = '';
  contractRef = '';
  /** The back office's id of its task list, if it has one. */
  taskItemNumber: number | null = null;

  get addressWithLineBreaks(): string {
    const { address1, address2, address3, address4, address5, address6 } = this;
    return inLines([address1, address2, address3, address4, address5, address6]);
  }

  get clientAddressWithLineBreaks(): string {
    const { clientAddress1, clientAddress2, clientAddress3, clientAddress4, clientAddress5, clientAddress6 } = this;
    return inLines([clientAddress1, clientAddress2, clientAddress3, clientAddress4, clientAddress5, clientAddress6]);
  }

  static fromServerResponse(entry: Given<Opportunity>): Opportunity {
    return opportunityTable.read(opportunityTable.write(entry));
  }
}

function inLines(address: readonly string[]): string {
  const lines = address.filter(line => !stringIsNullOrEmpty(line));
  return lines.join('\n').replaceAll(', ', '\n') || '(none)';
}

const yes = new Set<unknown>([1, '1', true]);
/** Both the back office and the table use 1 for yes and 2 for no. */
const yesOrNo: Kind<boolean> = { read: value => value === 1, write: value => (yes.has(value) ? 1 : 2) };

export const opportunityTable = new Table(
  TableName.opportunity,
  () => new Opportunity(),
  column => ({
    uuid: column('uuid', text),
    companyUuid: column('companyUuid', text),
    serverId: column('id', number),
    rowVersion: column('rowVersion', number),
    itemNumber: column('itemNumber', number),
    oppNumber: column('oppNumber', text),
    jobName: column('jobName', text),
    address1: column('address1', text),
    address2: column('address2', text),
    address3: column('address3', text),
    address4: column('address4', text),
    address5: column('address5', text),
    address6: column('address6', text),
    useClientRef: column('useClientRef', yesOrNo),
    clientRef: column('clientRef', text),
    clientName: column('clientName', text),
    clientAddress1: column('clientAddress1', text),
    clientAddress2: column('clientAddress2', text),
    clientAddress3: column('clientAddress3', text),
    clientAddress4: column('clientAddress4', text),
    clientAddress5: column('clientAddress5', text),
    clientAddress6: column('clientAddress6', text),
    clientContact: column('clientContact', text),
    clientTelephone: column('clientTelephone', text),
    returnDate: column('returnDate', dateOrNone),
    decisionDate: column('decisionDate', dateOrNone),
    estimatedCloseDate: column('estimatedCloseDate', dateOrNone),
    estimatedRevenue: column('estimatedRevenue', figure),
    estimatedCosts: column('estimatedCosts', figure),
    estimatedMargin: column('estimatedMargin', number),
    assignedTo: column('assignedTo', text),
    statusRef: column('statusRef', text),
    stageRef: column('stageRef', text),
    exclude: column('exclude', yesOrNo),
    noteNumber: column('noteNumber', number),
    quoteNumber: column('quoteNumber', number),
    dupParentJobNumber: column('dupParentJobNumber', text),
    dupParentId: column('dupParentId', number),
    dupRootJobNumber: column('dupRootJobNumber', text),
    dupRootId: column('dupRootId', number),
    returnDone: column('returnDone', yesOrNo),
    decisionDone: column('decisionDone', yesOrNo),
    closeDone: column('closeDone', yesOrNo),
    complete: column('complete', yesOrNo),
    level: column('level', number),
    startDate: column('startDate', dateOrNone),
    endDate: column('endDate', dateOrNone),
    notes: column('notes', text),
    methodRef: column('methodRef', text),
    completionReasonRef: column('completionReasonRef', text),
    functionType: column('functionType', text),
    quoteRef: column('quoteRef', text),
    contractRef: column('contractRef', text),
    taskDocId: column('taskItemNumber', orNoneIfEmpty(number)),
  }),
);
