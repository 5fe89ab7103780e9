import { MarginPercentCalculationBasis } from '../../src/app/infrastructure/enums/company-parameters.ts';
import { ContractProjectStatus } from '../../src/app/infrastructure/enums/orders.ts';
import type { ContractEnquiry, CostsByTrade } from '../areas/contract-enquiries.ts';
import { type Contract, isQuotation, type ItemReference, typeLetterOf } from '../areas/contracts.ts';
import { roundToPence } from '../money.ts';

/** Mark-ups on the costs, in per cent. The negative one is a loss. */
const markUps = [22, 17, 28, 6, 19, -8, 24];
const discounts = [0, 2.5, 0, 5];

/** Calculates the figures of contracts. Those without variations have none. */
export function enquiriesFor(contracts: readonly Contract[]): ContractEnquiry[] {
  return contracts.map((contract, i) => ({
    contractTypeLetterAndNumber: `${typeLetterOf(contract)}${contract.contractNumber}`,
    accountReference: contract.accountReference,
    clientName: contract.clientName,
    siteReference: contract.siteReference,
    projectStatus: contract.projectStatus,
    projectStartDate: contract.projectStartDate,
    projectEndDate: contract.projectEndDate,
    marginPercentCalculationBasis: MarginPercentCalculationBasis.revenue,
    ...(contract.variations.length && figuresOf(contract, i)),
  }));
}

function figuresOf(contract: Contract, seed: number): Partial<ContractEnquiry> {
  const items = contract.variations.flatMap(({ itemReferences }) => itemReferences);
  const trades = costsByTrade(items);
  const estimated = sum(items, item => item.estimatedTotalCost);
  const ordered = sum(items, item => item.previousCost);
  const actual = sum(items, actualCostOf);
  const markUp = 1 + markUps[seed % markUps.length]! / 100;
  const revenue = roundToPence(estimated * markUp);
  const discountRate = discounts[seed % discounts.length]!;
  const isComplete = contract.projectStatus === ContractProjectStatus.complete;
  const retentionRate = isComplete ? 0 : 3;

  const bill = (gross: number) => {
    const discount = roundToPence((gross * discountRate) / 100);
    const retention = roundToPence(((gross - discount) * retentionRate) / 100);
    return { gross: roundToPence(gross), discount, retention, net: roundToPence(gross - discount - retention) };
  };
  const earned = isQuotation(contract) ? 0 : isComplete ? revenue : Math.min(actual * markUp, revenue);
  const [applied, certified, invoiced] = [bill(earned * (isComplete ? 1 : 1.04)), bill(earned * 1.01), bill(earned)];
  const received = roundToPence(isComplete ? invoiced.net : invoiced.net * 0.8);
  return {
    ...trades,
    profitLoss: roundToPence(invoiced.net - actual),
    estimatedCostTotal: estimated,
    purchaseOrderPriceTotal: ordered,
    osOrders: roundToPence(ordered - actual),
    actualCostPriceTotal: actual,
    budgetPercentSpent: percentOf(actual, estimated),
    outstandingPurchaseRetention: roundToPence(trades.actualPriceSubContractors * 0.05),
    estimatedRevenueTotal: revenue,
    estimatedRevenueInvoicedPercent: percentOf(invoiced.gross, revenue),
    mainContractorDiscountPercentage: discountRate,
    interimRetentionPercentage: retentionRate,
    totalSalesApplicationGrossValue: applied.gross,
    totalSalesApplicationDiscountValue: applied.discount,
    totalSalesApplicationRetentionValue: applied.retention,
    totalSalesApplicationNetValue: applied.net,
    totalSalesCertificateGrossValue: certified.gross,
    totalSalesCertificateDiscountValue: certified.discount,
    totalSalesCertificateRetentionValue: certified.retention,
    totalSalesCertificateNetValue: certified.net,
    totalRevenueGrossValue: invoiced.gross,
    totalRevenueDiscountValue: invoiced.discount,
    totalRevenueRetentionValue: invoiced.retention,
    totalRevenueNetValue: invoiced.net,
    salesLedgerAllocations: received,
    outstanding: roundToPence(invoiced.net - received),
    outstandingAppliedValue: roundToPence(applied.net - received),
    dateOrderAccepted: contract.projectStartDate,
    ...(isComplete && {
      finalSalesInvoiceDate: contract.projectEndDate,
      retentionReleaseDate: contract.projectEndDate,
    }),
  };
}

function costsByTrade(items: readonly ItemReference[]): CostsByTrade {
  const of = (lineTypes: string) => items.filter(({ itemLineType }) => lineTypes.includes(itemLineType));
  const [labour, materials, plant, subcontractors] = [of('LW'), of('M'), of('P'), of('S')];
  const estimate = (part: readonly ItemReference[]) => sum(part, item => item.estimatedTotalCost);
  const order = (part: readonly ItemReference[]) => sum(part, item => item.previousCost);
  const actual = (part: readonly ItemReference[]) => sum(part, actualCostOf);
  return {
    estimatedCostLabour: estimate(labour),
    estimatedCostMaterials: estimate(materials),
    estimatedCostPlant: estimate(plant),
    estimatedCostSundries: 0,
    estimatedCostSubContractors: estimate(subcontractors),
    purchaseOrderPriceLabour: order(labour),
    purchaseOrderCostMaterials: order(materials),
    purchaseOrderCostPlant: order(plant),
    purchaseOrderCostSundries: 0,
    purchaseOrderCostSubContractors: order(subcontractors),
    actualPriceLabour: actual(labour),
    actualPriceMaterials: actual(materials),
    actualPricePlant: actual(plant),
    actualPriceSundries: 0,
    actualPriceSubContractors: actual(subcontractors),
  };
}

/** The invoiced cost, or for the company's own labour, which sends no invoices, the booked cost. */
function actualCostOf({ itemLineType, previousCost, actualCostPriceTotal }: ItemReference): number | null {
  return 'LW'.includes(itemLineType) ? previousCost : actualCostPriceTotal;
}

function sum(items: readonly ItemReference[], amount: (item: ItemReference) => number | null): number {
  return roundToPence(items.reduce((total, item) => total + (amount(item) ?? 0), 0));
}

function percentOf(part: number, whole: number): number {
  return whole && roundToPence((part / whole) * 100);
}
