import { immerable } from 'immer';
import { code, number, orNone, Table, text } from '../../../infrastructure/database/table';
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
    profitLoss: column('profitLoss', orNone(number)),
    estimatedCostTotal: column('estimatedCostTotal', orNone(number)),
    purchaseOrderPriceTotal: column('purchaseOrderPriceTotal', orNone(number)),
    osOrders: column('osOrders', orNone(number)),
    actualCostPriceTotal: column('actualCostPriceTotal', orNone(number)),
    budgetPercentSpent: column('budgetPercentSpent', orNone(number)),
    estimatedRevenueTotal: column('estimatedRevenueTotal', orNone(number)),
    totalSalesApplicationGrossValue: column('totalSalesApplicationGrossValue', orNone(number)),
    totalSalesCertificateGrossValue: column('totalSalesCertificateGrossValue', orNone(number)),
    totalRevenueGrossValue: column('totalRevenueGrossValue', orNone(number)),
    salesLedgerAllLocations: column('salesLedgerAllocations', orNone(number)),
    totalRevenueDiscountValue: column('totalRevenueDiscountValue', orNone(number)),
    totalRevenueRetentionValue: column('totalRevenueRetentionValue', orNone(number)),
    outstanding: column('outstanding', orNone(number)),
    estimatedRevenueInvoicedPercent: column('estimatedRevenueInvoicedPercent', orNone(number)),
    estimatedCostLabour: column('estimatedCostLabour', orNone(number)),
    estimatedCostMaterials: column('estimatedCostMaterials', orNone(number)),
    estimatedCostPlant: column('estimatedCostPlant', orNone(number)),
    estimatedCostSundries: column('estimatedCostSundries', orNone(number)),
    estimatedCostSubContractors: column('estimatedCostSubContractors', orNone(number)),
    purchaseOrderPriceLabour: column('purchaseOrderPriceLabour', orNone(number)),
    purchaseOrderCostMaterials: column('purchaseOrderCostMaterials', orNone(number)),
    purchaseOrderCostPlant: column('purchaseOrderCostPlant', orNone(number)),
    purchaseOrderCostSundries: column('purchaseOrderCostSundries', orNone(number)),
    purchaseOrderCostSubContractors: column('purchaseOrderCostSubContractors', orNone(number)),
    actualPriceLabour: column('actualPriceLabour', orNone(number)),
    actualPriceMaterials: column('actualPriceMaterials', orNone(number)),
    actualPricePlant: column('actualPricePlant', orNone(number)),
    actualPriceSundries: column('actualPriceSundries', orNone(number)),
    actualPriceSubContractors: column('actualPriceSubContractors', orNone(number)),
    dateOrderAccepted: column('dateOrderAccepted', orNone(text)),
    finalSalesInvoiceDate: column('finalSalesInvoiceDate', orNone(text)),
    retentionReleaseDate: column('retentionReleaseDate', orNone(text)),
    outstandingAppliedValue: column('outstandingAppliedValue', orNone(number)),
    totalRevenueNetValue: column('totalRevenueNetValue', orNone(number)),
    totalSalesApplicationNetValue: column('totalSalesApplicationNetValue', orNone(number)),
    totalSalesApplicationDiscountValue: column('totalSalesApplicationDiscountValue', orNone(number)),
    totalSalesApplicationRetentionValue: column('totalSalesApplicationRetentionValue', orNone(number)),
    totalSalesCertificateNetValue: column('totalSalesCertificateNetValue', orNone(number)),
    totalSalesCertificateDiscountValue: column('totalSalesCertificateDiscountValue', orNone(number)),
    totalSalesCertificateRetentionValue: column('totalSalesCertificateRetentionValue', orNone(number)),
    mainContractorDiscountPercentage: column('mainContractorDiscountPercentage', orNone(number)),
    interimRetentionPercentage: column('interimRetentionPercentage', orNone(number)),
    projectEndDate: column('projectEndDate', orNone(text)),
    projectStatus: column('projectStatus', orNone(code(ContractProjectStatus))),
    projectStartDate: column('projectStartDate', orNone(text)),
    outstandingPurchaseRetention: column('outstandingPurchaseRetention', orNone(number)),
    marginPercentCalculationBasis: column('marginPercentCalculationBasis', orNone(number)),
  }),
);
