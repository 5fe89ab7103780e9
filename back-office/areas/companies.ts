import {
  BudgetWarningsValue,
  DefaultCheckedStatus,
  MarginPercentCalculationBasis,
  ScanningAccessValue,
  TimeSheetCanAmendRateValue,
  UserTimeSheetPermission,
} from '../../src/app/infrastructure/enums/company-parameters.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { LineMode } from '../../src/app/infrastructure/enums/orders.ts';
import { daysFromToday } from '../dates.ts';
import { type Area, message } from '../message.ts';

export interface Company {
  id: number;
  companyName: string;
  companyParameters: CompanyParameters;
}

export interface LineType {
  lineRef: string;
  lineDescription: string;
  systemLineType: string;
  lineMode: LineMode;
}

export interface CompanyParameters {
  actualCostsMayExceedEstimate: boolean;
  actualQuantityMayExceedEstimate: boolean;
  warnIfExceedEstimatedPrice: boolean;
  warnIfExceedEstimatedQuantity: boolean;
  mobileWarnings: BudgetWarningsValue;
  budgetExcess: number;
  marginPercentCalculationBasis: MarginPercentCalculationBasis;
  useMinorWorks: boolean;
  internalRefRequired: boolean;
  scanningAccess: ScanningAccessValue;
  showTaskAddress: boolean;

  purchaseOrderAuthLimit: number;
  generatePurchaseOrderNumbers: boolean;
  amendPurchaseOrderNumbers: boolean;
  checkingPurchaseOrdersAllowed: boolean;
  defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus;
  useLineTotalPODiscounts: boolean;
  checkRCVCode: boolean;
  rcvStartDate: string;

  enterTimeSheets: UserTimeSheetPermission;
  checkingTimeSheetsAllowed: boolean;
  defaultTimeSheetCheckedStatus: DefaultCheckedStatus;
  gangTimeSheetsAllowed: boolean;
  processOwnTimeSheetsOnly: boolean;
  mobileTimeSheetsCanAmendRate: TimeSheetCanAmendRateValue;
  timeSheetsAlwaysUseDefaultRates: boolean;

  generateOpportunityNumbers: boolean;
  amendOpportunityNumbers: boolean;

  defaultItemReference: string;
  defaultLineType: string;
  defaultPayCode: number;
  lineTypes: LineType[];
}

export const companiesArea: Area = {
  [Endpoint.getCompanies]: message({}, ({ device: { user }, office }) => ({
    companies: office.companies
      .filter(({ id }) => user.companyIds.includes(id))
      .map(company => ({
        ...company,
        companyParameters: { ...company.companyParameters, userEmailAddress: user.emailAddress },
      })),
  })),
};

const lineTypes: LineType[] = [
  { lineRef: 'M', lineDescription: 'Materials', systemLineType: 'M', lineMode: LineMode.materials },
  { lineRef: 'L', lineDescription: 'Labour', systemLineType: 'L', lineMode: LineMode.labour },
  { lineRef: 'P', lineDescription: 'Plant hire', systemLineType: 'P', lineMode: LineMode.plantHire },
  { lineRef: 'S', lineDescription: 'Subcontractors', systemLineType: 'S', lineMode: LineMode.subContract },
];

const constructionParameters: CompanyParameters = {
  actualCostsMayExceedEstimate: false,
  actualQuantityMayExceedEstimate: false,
  warnIfExceedEstimatedPrice: true,
  warnIfExceedEstimatedQuantity: true,
  mobileWarnings: BudgetWarningsValue.all,
  budgetExcess: 0,
  marginPercentCalculationBasis: MarginPercentCalculationBasis.revenue,
  useMinorWorks: true,
  internalRefRequired: false,
  scanningAccess: ScanningAccessValue.enabled,
  showTaskAddress: true,
  purchaseOrderAuthLimit: 5000,
  generatePurchaseOrderNumbers: true,
  amendPurchaseOrderNumbers: false,
  checkingPurchaseOrdersAllowed: true,
  defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus.no,
  useLineTotalPODiscounts: false,
  checkRCVCode: true,
  rcvStartDate: '2021-03-01',
  enterTimeSheets: UserTimeSheetPermission.yes,
  checkingTimeSheetsAllowed: true,
  defaultTimeSheetCheckedStatus: DefaultCheckedStatus.no,
  gangTimeSheetsAllowed: true,
  processOwnTimeSheetsOnly: false,
  mobileTimeSheetsCanAmendRate: TimeSheetCanAmendRateValue.exceptPayRoll,
  timeSheetsAlwaysUseDefaultRates: false,
  generateOpportunityNumbers: true,
  amendOpportunityNumbers: false,
  defaultItemReference: 'GEN',
  defaultLineType: 'M',
  defaultPayCode: 1,
  lineTypes,
};

/**
 * 1: The back office assigns numbers, and estimates may not be exceeded.
 * 2: Users enter numbers themselves and may exceed estimates, but have no time sheets.
 * 3: A large company. Users may change the numbers that they are assigned, and have no authorisation limit.
 * 4: Users enter only their own hours and see no rates.
 */
export function sampleCompanies(): Company[] {
  return [
    {
      id: 1,
      companyName: 'Aldercote Construction Ltd',
      companyParameters: { ...constructionParameters },
    },
    {
      id: 2,
      companyName: 'Aldercote Joinery Ltd',
      companyParameters: {
        actualCostsMayExceedEstimate: true,
        actualQuantityMayExceedEstimate: true,
        warnIfExceedEstimatedPrice: false,
        warnIfExceedEstimatedQuantity: false,
        mobileWarnings: BudgetWarningsValue.exceptTimeSheet,
        budgetExcess: 0,
        marginPercentCalculationBasis: MarginPercentCalculationBasis.cost,
        useMinorWorks: false,
        internalRefRequired: true,
        scanningAccess: ScanningAccessValue.viewOnly,
        showTaskAddress: false,
        purchaseOrderAuthLimit: 750,
        generatePurchaseOrderNumbers: false,
        amendPurchaseOrderNumbers: true,
        checkingPurchaseOrdersAllowed: false,
        defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus.unused,
        useLineTotalPODiscounts: true,
        checkRCVCode: true,
        rcvStartDate: daysFromToday(14),
        enterTimeSheets: UserTimeSheetPermission.no,
        checkingTimeSheetsAllowed: false,
        defaultTimeSheetCheckedStatus: DefaultCheckedStatus.unused,
        gangTimeSheetsAllowed: false,
        processOwnTimeSheetsOnly: true,
        mobileTimeSheetsCanAmendRate: TimeSheetCanAmendRateValue.no,
        timeSheetsAlwaysUseDefaultRates: true,
        generateOpportunityNumbers: false,
        amendOpportunityNumbers: true,
        defaultItemReference: 'SHOP',
        defaultLineType: 'L',
        defaultPayCode: 10,
        lineTypes: [
          ...lineTypes.slice(0, 2),
          { lineRef: 'W', lineDescription: 'Workshop time', systemLineType: 'L', lineMode: LineMode.labour },
        ],
      },
    },
    {
      id: 3,
      companyName: 'Thornholme Building Group plc',
      companyParameters: {
        ...constructionParameters,
        amendPurchaseOrderNumbers: true,
        amendOpportunityNumbers: true,
        purchaseOrderAuthLimit: 0,
      },
    },
    {
      id: 4,
      companyName: 'Aldercote Repairs Ltd',
      companyParameters: {
        ...constructionParameters,
        internalRefRequired: true,
        checkingTimeSheetsAllowed: false,
        defaultTimeSheetCheckedStatus: DefaultCheckedStatus.unused,
        gangTimeSheetsAllowed: false,
        processOwnTimeSheetsOnly: true,
        mobileTimeSheetsCanAmendRate: TimeSheetCanAmendRateValue.no,
        timeSheetsAlwaysUseDefaultRates: true,
      },
    },
  ];
}
