import { immerable } from 'immer';
import { code, figure, orNone, Table, text } from '../../../infrastructure/database/table';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { TableName } from '../../../infrastructure/enums/table-name';

/** A contract's costs and revenue, as calculated by the back office. Amounts are in pounds; any may be missing. */
export class ContractEnquiry {
  static readonly [immerable] = true;
  uuid = '';
  companyUuid = '';
  contractTypeLetterAndNumber = '';
  accountReference = '';
  clientName = '';
  siteReference = '';
  profitLoss: number | null = null;
  estimatedCostTotal: number | null = null;
  purchaseOrderPriceTotal: number | null = null;
  /** The value of outstanding orders. */
  osOrders: number | null = null;
  actualCostPriceTotal: number | null = null;
  budgetPercentSpent: number | null = null;
  estimatedRevenueTotal: number | null = null;
  totalSalesApplicationGrossValue: number | null = null;
  totalSalesCertificateGrossValue: number | null = null;
  totalRevenueGrossValue: number | null = null;
  /** The money received. */
  salesLedgerAllocations: number | null = null;
  totalRevenueDiscountValue: number | null = null;
  totalRevenueRetentionValue: number | null = null;
  outstanding: number | null = null;
  estimatedRevenueInvoicedPercent: number | null = null;
  estimatedCostLabour: number | null = null;
  estimatedCostMaterials: number | null = null;
  estimatedCostPlant: number | null = null;
  estimatedCostSundries: number | null = null;
  estimatedCostSubContractors: number | null = null;
  purchaseOrderPriceLabour: number | null = null;
  purchaseOrderCostMaterials: number | null = null;
  purchaseOrderCostPlant: number | null = null;
  purchaseOrderCostSundries: number | null = null;
  purchaseOrderCostSubContractors: number | null = null;
  actualPriceLabour: number | null = null;
  actualPriceMaterials: number | null = null;
  actualPricePlant: number | null = null;
  actualPriceSundries: number | null = null;
  actualPriceSubContractors: number | null = null;
  /** Dates are stored as received, including placeholders for "no date". */
  dateOrderAccepted: string | null = null;
  finalSalesInvoiceDate: string | null = null;
  retentionReleaseDate: string | null = null;
  outstandingAppliedValue: number | null = null;
  totalRevenueNetValue: number | null = null;
  totalSalesApplicationNetValue: number | null = null;
  totalSalesApplicationDiscountValue: number | null = null;
  totalSalesApplicationRetentionValue: number | null = null;
  totalSalesCertificateNetValue: number | null = null;
  totalSalesCertificateDiscountValue: number | null = null;
  totalSalesCertificateRetentionValue: number | null = null;
  /** Both in per cent: 5 means 5 %. */
  mainContractorDiscountPercentage: number | null = null;
  interimRetentionPercentage: number | null = null;
  projectEndDate: string | null = null;
  projectStatus: ContractProjectStatus | null = null;
  projectStartDate: string | null = null;
  /** What is held back of subcontractors' invoices; part of the actual costs. */
  outstandingPurchaseRetention: number | null = null;
  /** Unused: margins follow the company's own setting. */
  marginPercentCalculationBasis: number | null = null;
}

export const contractEnquiryTable = new Table(
  TableName.contractEnquiry,
  () => new ContractEnquiry(),
  column => ({
    uuid: column('uuid', text),
    companyUuid: column('companyUuid', text),
    contractTypeLetterAndNumber: column('contractTypeLetterAndNumber', text),
    accountReference: column('accountReference', text),
    clientName: column('clientName', text),
    siteReference: column('siteReference', text),
    profitLoss: column('profitLoss', figure),
    estimatedCostTotal: column('estimatedCostTotal', figure),
    purchaseOrderPriceTotal: column('purchaseOrderPriceTotal', figure),
    osOrders: column('osOrders', figure),
    actualCostPriceTotal: column('actualCostPriceTotal', figure),
    budgetPercentSpent: column('budgetPercentSpent', figure),
    estimatedRevenueTotal: column('estimatedRevenueTotal', figure),
    totalSalesApplicationGrossValue: column('totalSalesApplicationGrossValue', figure),
    totalSalesCertificateGrossValue: column('totalSalesCertificateGrossValue', figure),
    totalRevenueGrossValue: column('totalRevenueGrossValue', figure),
    salesLedgerAllLocations: column('salesLedgerAllocations', figure),
    totalRevenueDiscountValue: column('totalRevenueDiscountValue', figure),
    totalRevenueRetentionValue: column('totalRevenueRetentionValue', figure),
    outstanding: column('outstanding', figure),
    estimatedRevenueInvoicedPercent: column('estimatedRevenueInvoicedPercent', figure),
    estimatedCostLabour: column('estimatedCostLabour', figure),
    estimatedCostMaterials: column('estimatedCostMaterials', figure),
    estimatedCostPlant: column('estimatedCostPlant', figure),
    estimatedCostSundries: column('estimatedCostSundries', figure),
    estimatedCostSubContractors: column('estimatedCostSubContractors', figure),
    purchaseOrderPriceLabour: column('purchaseOrderPriceLabour', figure),
    purchaseOrderCostMaterials: column('purchaseOrderCostMaterials', figure),
    purchaseOrderCostPlant: column('purchaseOrderCostPlant', figure),
    purchaseOrderCostSundries: column('purchaseOrderCostSundries', figure),
    purchaseOrderCostSubContractors: column('purchaseOrderCostSubContractors', figure),
    actualPriceLabour: column('actualPriceLabour', figure),
    actualPriceMaterials: column('actualPriceMaterials', figure),
    actualPricePlant: column('actualPricePlant', figure),
    actualPriceSundries: column('actualPriceSundries', figure),
    actualPriceSubContractors: column('actualPriceSubContractors', figure),
    dateOrderAccepted: column('dateOrderAccepted', orNone(text)),
    finalSalesInvoiceDate: column('finalSalesInvoiceDate', orNone(text)),
    retentionReleaseDate: column('retentionReleaseDate', orNone(text)),
    outstandingAppliedValue: column('outstandingAppliedValue', figure),
    totalRevenueNetValue: column('totalRevenueNetValue', figure),
    totalSalesApplicationNetValue: column('totalSalesApplicationNetValue', figure),
    totalSalesApplicationDiscountValue: column('totalSalesApplicationDiscountValue', figure),
    totalSalesApplicationRetentionValue: column('totalSalesApplicationRetentionValue', figure),
    totalSalesCertificateNetValue: column('totalSalesCertificateNetValue', figure),
    totalSalesCertificateDiscountValue: column('totalSalesCertificateDiscountValue', figure),
    totalSalesCertificateRetentionValue: column('totalSalesCertificateRetentionValue', figure),
    mainContractorDiscountPercentage: column('mainContractorDiscountPercentage', figure),
    interimRetentionPercentage: column('interimRetentionPercentage', figure),
    projectEndDate: column('projectEndDate', orNone(text)),
    projectStatus: column('projectStatus', orNone(code(ContractProjectStatus))),
    projectStartDate: column('projectStartDate', orNone(text)),
    outstandingPurchaseRetention: column('outstandingPurchaseRetention', figure),
    marginPercentCalculationBasis: column('marginPercentCalculationBasis', figure),
  }),
);
