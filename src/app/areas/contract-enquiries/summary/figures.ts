import { formatCurrency, formatPercent } from '@angular/common';
import { MarginPercentCalculationBasis } from '../../../infrastructure/enums/company-parameters';
import { compare, withoutNoise } from '../../../infrastructure/utils/money';
import type { ContractEnquiry } from '../enquiry/contract-enquiry';

/** Null if the back office leaves it out; most calculations then use 0. */
type Figure = number | null;

/** The summary's texts and figures. `basis`: whether margins are a percentage of costs or revenue. */
export function figuresOf(enquiry: ContractEnquiry, basis: MarginPercentCalculationBasis) {
  return {
    costLines: costLinesOf(enquiry),
    revenueRows: revenueRowsOf(enquiry),
    currentMargin: marginOf(enquiry.totalRevenueNetValue ?? 0, enquiry.actualCostPriceTotal ?? 0, basis),
    estimatedMargin: marginOf(interimNetValueOf(enquiry), enquiry.estimatedCostTotal ?? 0, basis),
  };
}

export interface CostLine {
  readonly label: string;
  readonly amount: string;
  /** Higher than the estimated costs. */
  readonly isExcess?: boolean;
  readonly isPartOfActualCosts?: boolean;
}

function costLinesOf(enquiry: ContractEnquiry): CostLine[] {
  const [estimated, ordered, actual] = [
    enquiry.estimatedCostTotal ?? 0,
    enquiry.purchaseOrderPriceTotal ?? 0,
    enquiry.actualCostPriceTotal ?? 0,
  ];
  return [
    { label: 'Estimated Costs', amount: pounds(estimated) },
    { label: 'Purchase Orders', amount: pounds(ordered), isExcess: compare(ordered, estimated) > 0 },
    { label: 'Outstanding Purchase Orders', amount: pounds(ordered - actual) },
    { label: 'Actual Costs', amount: pounds(actual), isExcess: compare(actual, estimated) > 0 },
    {
      label: 'Subcontractor Retentions Held',
      amount: pounds(enquiry.outstandingPurchaseRetention),
      isPartOfActualCosts: true,
    },
  ];
}

export const revenueColumns = ['Gross', 'Discount', 'Retention', 'Net'] as const;

export interface RevenueRow {
  readonly displayText: string;
  /** A value for each of the columns. */
  readonly values: readonly string[];
}

function revenueRowsOf(enquiry: ContractEnquiry): RevenueRow[] {
  const { estimatedRevenueTotal: estimated, mainContractorDiscountPercentage: discount } = enquiry;
  const notInvoiced = estimated === null ? null : estimated - (enquiry.totalRevenueGrossValue ?? 0);
  const row = (displayText: string, ...amounts: Figure[]) => ({ displayText, values: amounts.map(poundsOrNone) });
  return [
    {
      displayText: 'Estimated Revenue',
      values: [
        poundsOrNone(estimated),
        percentOrNone(discount),
        percentOrNone(enquiry.interimRetentionPercentage),
        poundsOrNone(estimated === null ? null : interimNetValueOf(enquiry)),
      ],
    },
    row(
      'Applied',
      enquiry.totalSalesApplicationGrossValue,
      enquiry.totalSalesApplicationDiscountValue,
      enquiry.totalSalesApplicationRetentionValue,
      enquiry.totalSalesApplicationNetValue,
    ),
    row(
      'Certified',
      enquiry.totalSalesCertificateGrossValue,
      enquiry.totalSalesCertificateDiscountValue,
      enquiry.totalSalesCertificateRetentionValue,
      enquiry.totalSalesCertificateNetValue,
    ),
    row(
      'Invoiced',
      enquiry.totalRevenueGrossValue,
      enquiry.totalRevenueDiscountValue,
      enquiry.totalRevenueRetentionValue,
      enquiry.totalRevenueNetValue,
    ),
    row('Money Received (SL Allocation)', null, null, null, enquiry.salesLedgerAllocations),
    row(
      'Outstanding (not Invoiced)',
      notInvoiced,
      notInvoiced === null ? null : (notInvoiced / 100) * (discount ?? 0),
      null,
      estimated === null ? null : estimated - (enquiry.totalRevenueNetValue ?? 0),
    ),
  ];
}

function poundsOrNone(amount: Figure): string {
  return amount === null ? '(none)' : pounds(amount);
}

function percentOrNone(percentage: Figure): string {
  return percentage === null ? '(none)' : `${withoutNoise(percentage)}%`;
}

/** The estimated revenue less the main contractor's discount. */
function interimNetValueOf({ estimatedRevenueTotal, mainContractorDiscountPercentage }: ContractEnquiry): number {
  const revenue = estimatedRevenueTotal ?? 0;
  return revenue - (revenue / 100) * (mainContractorDiscountPercentage ?? 0);
}

export interface Margin {
  readonly amount: string;
  readonly percent: string;
  readonly isLoss: boolean;
}

function marginOf(revenue: number, costs: number, basis: MarginPercentCalculationBasis): Margin {
  const margin = withoutNoise(revenue - costs);
  const whole = basis === MarginPercentCalculationBasis.revenue ? revenue : costs;
  const share = whole < 0 ? null : shareOf(margin, whole); // with a negative base, a loss would show as a gain
  return {
    amount: pounds(margin),
    percent: share === null ? 'n/a' : formatPercent(share, 'en', '1.0-2'),
    isLoss: margin < 0,
  };
}

/** Null if only `whole` is 0; 0 if both are. */
export function shareOf(part: number, whole: number): number | null {
  if (whole) return part / whole;
  return part ? null : 0;
}

/** Whole pounds. */
function pounds(amount: Figure): string {
  return formatCurrency(withoutNoise(amount ?? 0), 'en', '£', 'GBP', '1.0-0');
}
