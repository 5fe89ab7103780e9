import { immerable } from 'immer';
import { number, Table, text } from '../../../infrastructure/database/table';
import { TableName } from '../../../infrastructure/enums/table-name';
import { uuid } from '../../../infrastructure/utils/uuid';

/** A stage of the sales pipeline. */
export class OpportunityStage {
  static readonly [immerable] = true;
  uuid = uuid();
  id = 0;
  rowVersion = 0;
  ref = '';
  description = '';
  companyUuid = '';
}

export class OpportunityStatus extends OpportunityStage {
  assignedTo = '';
}

/** Why an opportunity was completed. The back office identifies a reason by its reference, not by an id. */
export class CompletionReason {
  static readonly [immerable] = true;
  uuid = uuid();
  ref = '';
  description = '';
  companyUuid = '';
}

/** How an enquiry came in. */
export class Method {
  static readonly [immerable] = true;
  uuid = uuid();
  id = 0;
  description = '';
  companyUuid = '';
}

export const opportunityStageTable = new Table(
  TableName.opportunityStage,
  () => new OpportunityStage(),
  column => ({
    uuid: column('uuid', text),
    serverId: column('id', number),
    rowVersion: column('rowVersion', number),
    stageRef: column('ref', text),
    stageDesc: column('description', text),
    companyUuid: column('companyUuid', text),
  }),
);

export const opportunityStatusTable = new Table(
  TableName.opportunityStatus,
  () => new OpportunityStatus(),
  column => ({
    uuid: column('uuid', text),
    serverId: column('id', number),
    rowVersion: column('rowVersion', number),
    statusRef: column('ref', text),
    statusDesc: column('description', text),
    assignedTo: column('assignedTo', text),
    companyUuid: column('companyUuid', text),
  }),
);

export const completionReasonTable = new Table(
  TableName.completionReason,
  () => new CompletionReason(),
  column => ({
    uuid: column('uuid', text),
    reasonRef: column('ref', text),
    reasonDesc: column('description', text),
    companyUuid: column('companyUuid', text),
  }),
);

export const methodTable = new Table(
  TableName.method,
  () => new Method(),
  column => ({
    uuid: column('uuid', text),
    serverId: column('id', number),
    methodDesc: column('description', text),
    companyUuid: column('companyUuid', text),
  }),
);
