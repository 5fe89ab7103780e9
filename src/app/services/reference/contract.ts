import { immerable } from 'immer';
import {
  code,
  flag,
  type Given,
  number,
  orNone,
  orNoneIfEmpty,
  Table,
  text,
} from '../../infrastructure/database/table';
import { ContractProjectStatus, ContractType, PurchaseOrderPlantDuration } from '../../infrastructure/enums/orders';
import { TableName } from '../../infrastructure/enums/table-name';
import { uuid } from '../../infrastructure/utils/uuid';
import type { Company } from '../account/company';
import type { ReplyList } from '../relay/downloaded-list';
import { dateOrNone } from './date-or-none';

/** A contract or quotation, with its variations when they have been loaded. */
export class Contract {
  static readonly [immerable] = true;
  uuid = uuid();
  contractType: ContractType | null = null;
  contractNumber = '';
  accountReference = '';
  clientName = '';
  siteReference = '';
  subContractorsVatCodeFromPurchaseLedger = false;
  address1 = '';
  address2 = '';
  addressTown = '';
  addressCounty = '';
  postCode = '';
  companyUuid = '';
  variationsRefreshed: string | null = null;
  quoteNumber: number | null = null;
  taskItemNumber: number | null = null;
  startDate: string | null = null;
  endDate: string | null = null;
  /** If the back office sends no status, the contract is won. */
  projectStatus: ContractProjectStatus = ContractProjectStatus.won;
  assignedTo: string | null = null;
  projectId: number | null = null;
  variations: ContractVariation[] = [];
  /** The name in pick lists. Its prefix depends on the company. */
  displayText = '';

  /** Creates a contract from a reply of the back office. */
  static fromServerResponse(entry: ContractEntry, companyUuid: string, refreshed: string): Contract {
    const own = { uuid: uuid(), companyUuid, variationsRefreshed: refreshed };
    const contract = setCompanyFields(contractTable.read(contractTable.write(storedFieldsOf(entry, own))));
    contract.variations = (entry.variations ?? []).map(variation => ContractVariation.fromServerResponse(variation));
    return contract;
  }
}

export function isQuotation({ projectStatus }: Contract): boolean {
  return projectStatus === ContractProjectStatus.quote;
}

export class ContractVariation {
  static readonly [immerable] = true;
  uuid = uuid();
  contractUuid = '';
  number = 0;
  title = '';
  status: number | null = null;
  itemReferences: ContractVariationItemReference[] = [];

  static fromServerResponse(entry: Given<ContractVariation>): ContractVariation {
    const variation = contractVariationTable.read(contractVariationTable.write({ ...entry, uuid: uuid() }));
    const items = contractVariationItemReferenceTable;
    variation.itemReferences = (entry.itemReferences ?? []).map(item =>
      items.read(items.write({ ...item, uuid: uuid() })),
    );
    return variation;
  }
}

/** A cost item of a variation, with its estimate and what is already booked against it. */
export class ContractVariationItemReference {
  static readonly [immerable] = true;
  uuid = uuid();
  itemReference = '';
  itemLineType = '';
  description = '';
  unitOfMeasure = '';
  costRate = 0;
  previousCost: number | null = null;
  estimatedTotalQuantity: number | null = null;
  previousQty: number | null = null;
  estimatedTotalCost: number | null = null;
  projectId: number | null = null;
  purchaseVatCode: number | null = null;
  plantDuration: PurchaseOrderPlantDuration | null = null;
  plantDurationPeriod: number | null = null;
  purchaseInvoiceQty: number | null = null;
  actualCostPriceTotal: number | null = null;
  purchaseDeliveryQty: number | null = null;
  allowTimeSheetPostings = false;
  allowPurchaseOrderPostings = false;
  contractVariationUuid = '';
  vivovOvevavItemNum: number | null = null;
}

/** A contract as the back office sends it. */
export interface ContractEntry extends Given<Contract> {
  readonly projectStartDate?: string | null;
  readonly projectEndDate?: string | null;
}

export const contractsOfReply: ReplyList = {
  member: 'contracts',
  nested: [{ member: 'variations', mayBeMissing: true, nested: [{ member: 'itemReferences', mayBeMissing: true }] }],
};

/** The fields that only this device knows. */
type OwnFields = Pick<Contract, 'uuid' | 'companyUuid' | 'variationsRefreshed'>;

/** The fields to store. The device's own fields replace fields of the same name in the entry. */
export function storedFieldsOf(entry: ContractEntry, own: OwnFields): Given<Contract> & OwnFields {
  return {
    ...entry,
    startDate: entry.projectStartDate,
    endDate: entry.projectEndDate,
    // Without a status, it is a won contract, not a quotation.
    projectStatus: (Number(entry.projectStatus) || ContractProjectStatus.won) as ContractProjectStatus,
    ...own,
  };
}

/** Sets the fields that depend on the company. */
export function setCompanyFields(contract: Contract, company?: Company): Contract {
  const prefix = company?.useMinorWorks && contract.contractType && prefixes[contract.contractType];
  contract.displayText = (prefix || '') + contract.contractNumber;
  if (company?.uuid === contract.companyUuid) contract.variationsRefreshed ??= listRefreshed(contract, company);
  return contract;
}

/** Contracts that were downloaded as a list share its refresh time. */
function listRefreshed(contract: Contract, company: Company): string | null {
  return isQuotation(contract) ? company.quotesRefreshed : company.contractsRefreshed;
}

/** Contracts of different types can have the same number. */
const prefixes = { [ContractType.quoted]: 'Q', [ContractType.dayWork]: 'M', [ContractType.minorWork]: 'M' };

export const contractTable = new Table(
  TableName.contract,
  () => new Contract(),
  column => ({
    uuid: column('uuid', text),
    contractType: column('contractType', orNone(code(ContractType))),
    contractNumber: column('contractNumber', text),
    accountReference: column('accountReference', text),
    clientName: column('clientName', text),
    siteReference: column('siteReference', text),
    subContractorsVatCodeFromPurchaseLedger: column('subContractorsVatCodeFromPurchaseLedger', flag),
    address1: column('address1', text),
    address2: column('address2', text),
    addressTown: column('addressTown', text),
    addressCounty: column('addressCounty', text),
    postCode: column('postCode', text),
    companyUuid: column('companyUuid', text),
    variationsRefreshed: column('variationsRefreshed', orNone(text)),
    quoteNumber: column('quoteNumber', orNoneIfEmpty(number)),
    taskItemNumber: column('taskItemNumber', orNoneIfEmpty(number)),
    projectStartDate: column('startDate', dateOrNone),
    projectEndDate: column('endDate', dateOrNone),
    projectStatus: column('projectStatus', code(ContractProjectStatus)),
    assignedTo: column('assignedTo', orNoneIfEmpty(text)),
    projectId: column('projectId', orNoneIfEmpty(number)),
  }),
);

export const contractVariationTable = new Table(
  TableName.variation,
  () => new ContractVariation(),
  column => ({
    uuid: column('uuid', text),
    id: column('uuid', text),
    contractUuid: column('contractUuid', text),
    number: column('number', number),
    title: column('title', text),
    variationStatus: column('status', orNone(number)),
  }),
  'contractUuid',
);

export const contractVariationItemReferenceTable = new Table(
  TableName.itemReference,
  () => new ContractVariationItemReference(),
  column => ({
    uuid: column('uuid', text),
    id: column('uuid', text),
    itemReference: column('itemReference', text),
    itemLineType: column('itemLineType', text),
    description: column('description', text),
    unitOfMeasure: column('unitOfMeasure', text),
    costRate: column('costRate', number),
    previousCost: column('previousCost', orNone(number)),
    estimatedTotalQuantity: column('estimatedTotalQuantity', orNone(number)),
    previousQuantity: column('previousQty', orNone(number)),
    estimatedTotalCost: column('estimatedTotalCost', orNone(number)),
    projectId: column('projectId', orNone(number)),
    purchaseVatCode: column('purchaseVatCode', orNone(number)),
    plantDuration: column('plantDuration', orNone(code(PurchaseOrderPlantDuration))),
    plantDurationPeriod: column('plantDurationPeriod', orNone(number)),
    purchaseInvoiceQuantity: column('purchaseInvoiceQty', orNone(number)),
    actualCostPriceTotal: column('actualCostPriceTotal', orNone(number)),
    purchaseDeliveryQuantity: column('purchaseDeliveryQty', orNone(number)),
    allowTimeSheetPostings: column('allowTimeSheetPostings', flag),
    allowPurchaseOrderPostings: column('allowPurchaseOrderPostings', flag),
    contractVariationUuid: column('contractVariationUuid', text),
    vivovOvevavItemNum: column('vivovOvevavItemNum', orNone(number)),
  }),
  'contractVariationUuid',
);
