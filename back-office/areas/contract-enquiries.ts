import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { MarginPercentCalculationBasis } from '../../src/app/infrastructure/enums/company-parameters.ts';
import type { ContractProjectStatus } from '../../src/app/infrastructure/enums/orders.ts';
import { number } from '../body.ts';
import { type Area, message } from '../message.ts';

/** What a cost is spent on. */
type Trade = 'Labour' | 'Materials' | 'Plant' | 'Sundries' | 'SubContractors';

export type CostsByTrade = Record<`${'estimatedCost' | 'actualPrice'}${Trade}`, number> &
  Record<`purchaseOrderCost${Exclude<Trade, 'Labour'>}`, number> & { purchaseOrderPriceLabour: number };

/** What has been billed: once applied for, once certified, and once invoiced. */
type Billing = Record<
  `total${'SalesApplication' | 'SalesCertificate' | 'Revenue'}${'Gross' | 'Discount' | 'Retention' | 'Net'}Value`,
  number
>;

/** The figures of a contract. What the back office has not worked out yet is missing. */
export interface ContractEnquiry extends Partial<CostsByTrade>, Partial<Billing> {
  /** "Q1042": the letter says how it is priced. */
  contractTypeLetterAndNumber: string;
  accountReference: string;
  clientName: string;
  siteReference: string;
  projectStatus: ContractProjectStatus;
  projectStartDate: string;
  projectEndDate: string;
  dateOrderAccepted?: string;
  finalSalesInvoiceDate?: string;
  retentionReleaseDate?: string;
  marginPercentCalculationBasis: MarginPercentCalculationBasis;
  profitLoss?: number;
  estimatedCostTotal?: number;
  purchaseOrderPriceTotal?: number;
  osOrders?: number;
  actualCostPriceTotal?: number;
  budgetPercentSpent?: number;
  outstandingPurchaseRetention?: number;
  estimatedRevenueTotal?: number;
  estimatedRevenueInvoicedPercent?: number;
  mainContractorDiscountPercentage?: number;
  interimRetentionPercentage?: number;
  salesLedgerAllocations?: number;
  outstanding?: number;
  outstandingAppliedValue?: number;
}

export const contractEnquiriesArea: Area = {
  [Endpoint.getContractEnquiry]: message({ companyId: number }, ({ body, device, office }) => ({
    enquiries: office.booksFor(device.user, body.companyId).contractEnquiries,
  })),
};
