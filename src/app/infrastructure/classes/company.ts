import { immerable } from 'immer';
import {
  BudgetWarningsValue,
  DefaultCheckedStatus,
  MarginPercentCalculationBasis,
  ScanningAccessValue,
  TimeSheetCanAmendRateValue,
  UserTimeSheetPermission,
} from '../enums/company-parameters';
import { uuid } from '../utils/uuid';

/** One company of the back office, with the parameters that steer the features and a stamp for each list downloaded for it. */
export class Company {
  static readonly [immerable] = true;
  uuid = uuid();
  id = 0;
  name = '';
  actualCostsMayExceedEstimate = false;
  actualQuantityMayExceedEstimate = false;
  checkingTimeSheetsAllowed = false;
  checkingPurchaseOrdersAllowed = false;
  defaultItemReference = '';
  defaultLineType = '';
  defaultPayCode = 0;
  defaultTimeSheetCheckedStatus: DefaultCheckedStatus = DefaultCheckedStatus.unused;
  defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus = DefaultCheckedStatus.unused;
  enterTimeSheets: UserTimeSheetPermission = UserTimeSheetPermission.false;
  gangTimeSheetsAllowed = false;
  internalRefRequired = false;
  timeSheetsCanAmendRate: TimeSheetCanAmendRateValue = TimeSheetCanAmendRateValue.exceptPayRoll;
  useMinorWorks = false;
  warnIfExceedEstimatedPrice = false;
  warnIfExceedEstimatedQuantity = false;
  purchaseOrderAuthLimit = 0;
  generatePurchaseOrderNumbers = false;
  amendPurchaseOrderNumbers = false;
  marginPercentCalculationBasis: MarginPercentCalculationBasis = MarginPercentCalculationBasis.revenue;
  processOwnTimeSheetsOnly = false;
  userEmailAddress = '';
  useLineTotalPODiscounts = false;
  clientsRefreshed: string | null = null;
  contractEnquiryRefreshed: string | null = null;
  contractsRefreshed: string | null = null;
  /** The `uuid` of the user's default contract. */
  defaultContractId: string | null = null;
  sitesRefreshed: string | null = null;
  suppliersRefreshed: string | null = null;
  teamMembersRefreshed: string | null = null;
  unitsOfMeasureRefreshed: string | null = null;
  vatCodesRefreshed: string | null = null;
  checkRCVCode = false;
  rcvStartDate = '';
  showBudgetWarnings: BudgetWarningsValue = BudgetWarningsValue.all;
  budgetExcess = 0;
  orderListRefreshed: string | null = null;
  timeSheetsAlwaysUseDefaultRates = false;
  scanningAccess: ScanningAccessValue = ScanningAccessValue.disabled;
  customersRefreshed: string | null = null;
  generateOpportunityNumbers = false;
  amendOpportunityNumbers = false;
  quotesRefreshed: string | null = null;
  showAddressOnTasks = false;
}
