import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { MarginPercentCalculationBasis } from '../../src/app/infrastructure/enums/company-parameters.ts';
import type { ContractProjectStatus } from '../../src/app/infrastructure/enums/orders.ts';
import { number } from '../body.ts';
import { type Area, message } from '../message.ts';

/** A cost category. */
type Trade = 'Labour' | 'Materials' | 'Plant' | 'Sundries' | 'SubContractors';

export type CostsByTrade = Record<`${'estimatedCost' | 'actualPrice'}${Trade}`, number> &
  Record<`purchaseOrderCost${Exclude<Trade, 'Labour'>}`, number> & { purchaseOrderPriceLabour: number };

/** The amounts applied for, certified and invoiced. */
type Billing = Record<
  `total${'SalesApplication' | 'SalesCertificate' | 'Revenue'}${'Gross' | 'Discount' | 'Retention' | 'Net'}Value`,
  number
>;

/** A contract's financial figures. Those that have not been calculated yet are missing. */
export interface ContractEnquiry extends Partial<CostsByTrade>, Partial<Billing> {
  /** Such as "Q1042": Q for quoted works, M for minor works. */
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
