import type { ChainedDocument } from './areas/approval-chains.ts';
import type { ContractEnquiry } from './areas/contract-enquiries.ts';
import type { Contract } from './areas/contracts.ts';
import type { SubmittedDelivery } from './areas/delivery-submission.ts';
import type { DiaryColour, DiaryEntry } from './areas/diary-entry.ts';
import type { Opportunity, OpportunityLookups } from './areas/opportunities.ts';
import type { PlantOnHire } from './areas/plant-on-hire.ts';
import type { PurchaseOrder } from './areas/purchase-orders.ts';
import type { Customer, Employee, Site, Supplier, UnitOfMeasure, VatRate } from './areas/reference-lists.ts';
import type { TaskList } from './areas/tasks.ts';
import type { TimeSheet } from './areas/time-sheets.ts';
import { type CompanyTables, readBooks } from './samples/company-tables.ts';
import { construction } from './samples/construction.ts';
import { diaryColours, diaryFor } from './samples/diary.ts';
import { joinery } from './samples/joinery.ts';
import { largeCompany } from './samples/large-company.ts';
import { opportunityLookups } from './samples/opportunities.ts';
import { repairs } from './samples/repairs.ts';
import { unitsOfMeasure, vatRates } from './samples/units-and-rates.ts';

/** All data that the back office stores for one company. */
export interface Books {
  suppliers: Supplier[];
  customers: Customer[];
  sites: Site[];
  employees: Employee[];
  unitsOfMeasure: UnitOfMeasure[];
  vatRates: VatRate[];
  contracts: Contract[];
  contractEnquiries: ContractEnquiry[];
  purchaseOrders: PurchaseOrder[];
  timeSheets: TimeSheet[];
  /** The last purchase order number that was handed out. */
  lastOrderNumber: number;
  /** Accepted deliveries and off-hires, exactly as received; one that was sent twice is listed twice. */
  deliveries: SubmittedDelivery[];
  plantOnHire: PlantOnHire[];
  /** Ids are never given twice, even if the last record has gone. */
  lastPlantId: number;
  /** Documents awaiting approval, in order of submission. */
  approvals: ChainedDocument[];
  lastApprovalId: number;
  taskLists: TaskList[];
  diary: DiaryEntry[];
  lastDiaryEntryId: number;
  diaryColours: DiaryColour[];
  opportunities: Opportunity[];
  lastOpportunityId: number;
  opportunityLookups: OpportunityLookups;
  /** The last opportunity number that was handed out. */
  lastOpportunityNumber: number;
}

/** The part of a company's data that comes from its own sample tables. */
export type OwnBooks = Omit<
  Books,
  | 'unitsOfMeasure'
  | 'vatRates'
  | 'timeSheets'
  | 'lastOrderNumber'
  | 'deliveries'
  | 'lastPlantId'
  | 'lastApprovalId'
  | 'diary'
  | 'lastDiaryEntryId'
  | 'diaryColours'
  | 'lastOpportunityId'
  | 'opportunityLookups'
  | 'lastOpportunityNumber'
>;

const tables: Record<number, () => CompanyTables> = {
  1: () => construction,
  2: () => joinery,
  3: largeCompany,
  4: () => repairs,
};

export function sampleBooks(companyId: number): Books {
  const own = readBooks(tables[companyId]!());
  const diary = companyId === 3 ? diaryFor(own, 50, 5) : diaryFor(own);
  return {
    ...own,
    diary,
    lastDiaryEntryId: diary.length,
    diaryColours: diaryColours(),
    unitsOfMeasure: unitsOfMeasure(),
    vatRates: vatRates(),
    timeSheets: [],
    lastOrderNumber: 4310,
    deliveries: [],
    lastPlantId: 6000,
    lastApprovalId: own.approvals.at(-1)?.approveListID ?? 700,
    lastOpportunityId: own.opportunities.at(-1)!.id,
    opportunityLookups: opportunityLookups(),
    lastOpportunityNumber: Number(own.opportunities.at(-1)!.oppNumber),
  };
}
