import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import {
  ContractProjectStatus,
  ContractType,
  type PurchaseOrderPlantDuration,
} from '../../src/app/infrastructure/enums/orders.ts';
import { flag, number, optional, text } from '../body.ts';
import { type Area, message } from '../message.ts';

/** A contract or quotation. Its number is unique only among those of its type. */
export interface Contract {
  contractType: ContractType;
  contractNumber: string;
  accountReference: string;
  clientName: string;
  siteReference: string;
  subContractorsVatCodeFromPurchaseLedger: boolean;
  address1: string;
  address2: string;
  addressTown: string;
  addressCounty: string;
  postCode: string;
  quoteNumber: number | null;
  taskItemNumber: number | null;
  projectStatus: ContractProjectStatus;
  assignedTo: string;
  projectId: number;
  projectStartDate: string;
  projectEndDate: string;
  variations: Variation[];
}

export interface Variation {
  number: number;
  title: string;
  status: number;
  itemReferences: ItemReference[];
}

/** A cost item, with its estimate and what has been ordered, delivered and invoiced of it. */
export interface ItemReference {
  itemReference: string;
  itemLineType: string;
  description: string;
  unitOfMeasure: string;
  costRate: number;
  previousCost: number | null;
  estimatedTotalQuantity: number | null;
  previousQty: number | null;
  estimatedTotalCost: number | null;
  projectId: number;
  purchaseVatCode: number | null;
  plantDuration: PurchaseOrderPlantDuration;
  plantDurationPeriod: number;
  purchaseInvoiceQty: number;
  actualCostPriceTotal: number;
  purchaseDeliveryQty: number;
  allowTimeSheetPostings: boolean;
  allowPurchaseOrderPostings: boolean;
  vivovOvevavItemNum: number;
}

export const contractsArea: Area = {
  [Endpoint.getContracts]: message(
    { companyId: number, quoteMode: optional(flag), contractNumber: optional(text) },
    ({ body: { companyId, quoteMode, contractNumber }, device, office }) => ({
      contracts: office
        .booksFor(device.user, companyId)
        .contracts.filter(
          contract =>
            (contractNumber === undefined || contract.contractNumber === contractNumber) &&
            (quoteMode === undefined || isQuotation(contract) === quoteMode),
        ),
    }),
    ({ body: { quoteMode, contractNumber } }) =>
      quoteMode === undefined && contractNumber === undefined ? ['neither a list nor a contract is asked for'] : [],
  ),
};

export function isQuotation({ projectStatus }: Contract): boolean {
  return projectStatus === ContractProjectStatus.quote;
}

/** The letter in front of a contract's number. */
export function typeLetterOf({ contractType }: Contract): 'Q' | 'M' {
  return contractType === ContractType.quoted ? 'Q' : 'M';
}

/** The cost item that a line of a document is booked to. */
export function itemOf(
  line: { contractNumber: string; contractType: ContractType | null; voNumber: number; itemRef: string },
  { contracts }: { contracts: Contract[] },
): ItemReference | undefined {
  return contracts
    .find(
      ({ contractNumber, contractType }) =>
        contractNumber === line.contractNumber && contractType === (line.contractType ?? contractType),
    )
    ?.variations.find(variation => variation.number === line.voNumber)
    ?.itemReferences.find(({ itemReference }) => itemReference === line.itemRef);
}
