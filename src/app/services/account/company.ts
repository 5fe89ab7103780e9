import { immerable } from 'immer';
import { code, flag, money, number, orNone, orNoneIfEmpty, Table, text } from '../../infrastructure/database/table';
import {
  BudgetWarningsValue,
  DefaultCheckedStatus,
  MarginPercentCalculationBasis,
  ScanningAccessValue,
  TimeSheetCanAmendRateValue,
  UserTimeSheetPermission,
} from '../../infrastructure/enums/company-parameters';
import { TableName } from '../../infrastructure/enums/table-name';
import { withChanges } from '../../infrastructure/utils/changes';
import { uuid } from '../../infrastructure/utils/uuid';
import { isObject, readEntries } from '../relay/relay-reply';

/** A company, with its feature parameters and the time when each of its lists was last downloaded. */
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
  marginPercentCalculationBasis: MarginPercentCalculationBasis = MarginPercentCalculationBasis.cost;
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
  orderListRefreshed: string | null = '';
  timeSheetsAlwaysUseDefaultRates = false;
  scanningAccess: ScanningAccessValue = ScanningAccessValue.disabled;
  customersRefreshed: string | null = null;
  generateOpportunityNumbers = false;
  amendOpportunityNumbers = false;
  quotesRefreshed: string | null = null;
  showAddressOnTasks = false;
  /** Only set from a reply: the stored line types are never read. */
  lineTypes: readonly LineType[] = [];

  static fromServerResponse(entry: CompanyEntry): Company {
    const budgetExcess = entry.companyParameters?.budgetExcess ?? 0;
    const values = { ...parametersOf(entry), ...valuesOf(entry, ownNames), budgetExcess };
    return Object.assign(new Company(), companyTable.understand(values));
  }

  /** Updates the company from a reply. Keeps the default contract, the refresh times and the budget excess. */
  static setServerReturnedValues(company: Company, entry: CompanyEntry): Company {
    const lineTypes = entry.companyParameters?.lineTypes ?? company.lineTypes;
    return withChanges(company, { ...companyTable.understand(parametersOf(entry)), lineTypes });
  }
}

interface LineType {
  lineRef: string;
  lineDescription: string;
  systemLineType: string;
  lineMode: number;
}

/**
 * Fields that have the same name in the back office's replies. The times when lists were downloaded are not taken from
 * there: this device has downloaded none for a new company.
 */
const ownNames = ['id', 'defaultContractId'] as const satisfies (keyof Company)[];

/** Fields that have the same name in `companyParameters`. */
const parameterNames = [
  'actualCostsMayExceedEstimate',
  'actualQuantityMayExceedEstimate',
  'checkingTimeSheetsAllowed',
  'checkingPurchaseOrdersAllowed',
  'defaultItemReference',
  'defaultLineType',
  'defaultPayCode',
  'defaultTimeSheetCheckedStatus',
  'defaultPurchaseOrderCheckedStatus',
  'enterTimeSheets',
  'gangTimeSheetsAllowed',
  'internalRefRequired',
  'useMinorWorks',
  'warnIfExceedEstimatedPrice',
  'warnIfExceedEstimatedQuantity',
  'purchaseOrderAuthLimit',
  'generatePurchaseOrderNumbers',
  'amendPurchaseOrderNumbers',
  'marginPercentCalculationBasis',
  'processOwnTimeSheetsOnly',
  'userEmailAddress',
  'useLineTotalPODiscounts',
  'checkRCVCode',
  'rcvStartDate',
  'timeSheetsAlwaysUseDefaultRates',
  'scanningAccess',
  'generateOpportunityNumbers',
  'amendOpportunityNumbers',
] as const satisfies (keyof Company)[];

type Given<K extends keyof Company> = { readonly [Name in K]?: Company[Name] | null };

interface CompanyParameters extends Given<(typeof parameterNames)[number]> {
  mobileTimeSheetsCanAmendRate?: TimeSheetCanAmendRateValue | null;
  mobileWarnings?: BudgetWarningsValue | null;
  budgetExcess?: number | null;
  showTaskAddress?: boolean | null;
  lineTypes?: LineType[] | null;
}

export interface CompanyEntry extends Given<(typeof ownNames)[number]> {
  companyName: string;
  companyParameters?: CompanyParameters | null;
}

/** Whether every entry has an id, a name and parameters. Without parameters, users would lose their permissions. */
export function isCompanyList(list: unknown): list is CompanyEntry[] {
  const isCompany = ({ id, companyName, companyParameters }: CompanyEntry) =>
    Number(id) > 0 && !!companyName && isObject(companyParameters) && !!readEntries(companyParameters.lineTypes ?? []);
  return !!readEntries<CompanyEntry>(list)?.every(isCompany);
}

function parametersOf({ companyName, companyParameters }: CompanyEntry): Partial<Company> {
  const given = companyParameters ?? {};
  return {
    ...valuesOf(given, parameterNames),
    name: companyName,
    timeSheetsCanAmendRate: given.mobileTimeSheetsCanAmendRate ?? TimeSheetCanAmendRateValue.exceptPayRoll,
    showBudgetWarnings: given.mobileWarnings ?? BudgetWarningsValue.all,
    showAddressOnTasks: given.showTaskAddress ?? false,
  };
}

/** The values of these fields. Missing ones get the default of a new company. */
function valuesOf<K extends keyof Company>(given: Given<K>, names: readonly K[]): Partial<Company> {
  const missing = new Company();
  return Object.fromEntries(names.map(name => [name, given[name] ?? missing[name]]));
}

/** Older versions of the app stored "(never)" for lists that were never downloaded. */
const stamp = orNoneIfEmpty(text, '(never)');

export const companyTable = new Table(
  TableName.company,
  () => new Company(),
  column => ({
    uuid: column('uuid', text),
    id: column('id', number),
    name: column('name', text),
    actualCostsMayExceedEstimate: column('actualCostsMayExceedEstimate', flag),
    actualQuantityMayExceedEstimate: column('actualQuantityMayExceedEstimate', flag),
    checkingTimeSheetsAllowed: column('checkingTimeSheetsAllowed', flag),
    checkingPurchaseOrdersAllowed: column('checkingPurchaseOrdersAllowed', flag),
    defaultItemReference: column('defaultItemReference', text),
    defaultLineType: column('defaultLineType', text),
    defaultPayCode: column('defaultPayCode', number),
    defaultTimeSheetCheckedStatus: column('defaultTimeSheetCheckedStatus', code(DefaultCheckedStatus)),
    defaultPurchaseOrderCheckedStatus: column('defaultPurchaseOrderCheckedStatus', code(DefaultCheckedStatus)),
    enterTimeSheets: column('enterTimeSheets', code(UserTimeSheetPermission)),
    gangTimeSheetsAllowed: column('gangTimeSheetsAllowed', flag),
    internalRefRequired: column('internalRefRequired', flag),
    timeSheetsCanAmendRate: column('timeSheetsCanAmendRate', code(TimeSheetCanAmendRateValue)),
    useMinorWorks: column('useMinorWorks', flag),
    warnIfExceedEstimatedPrice: column('warnIfExceedEstimatedPrice', flag),
    warnIfExceedEstimatedQuantity: column('warnIfExceedEstimatedQuantity', flag),
    purchaseOrderAuthLimit: column('purchaseOrderAuthLimit', money),
    generatePurchaseOrderNumbers: column('generatePurchaseOrderNumbers', flag),
    amendPurchaseOrderNumbers: column('amendPurchaseOrderNumbers', flag),
    marginPercentCalculationBasis: column('marginPercentCalculationBasis', code(MarginPercentCalculationBasis)),
    processOwnTimeSheetsOnly: column('processOwnTimeSheetsOnly', flag),
    userEmailAddress: column('userEmailAddress', text),
    useLineTotalPODiscounts: column('useLineTotalPODiscounts', flag),
    clientsRefreshed: column('clientsRefreshed', stamp),
    contractEnquiryRefreshed: column('contractEnquiryRefreshed', stamp),
    contractsRefreshed: column('contractsRefreshed', stamp),
    defaultContractId: column('defaultContractId', orNone(text)),
    sitesRefreshed: column('sitesRefreshed', stamp),
    suppliersRefreshed: column('suppliersRefreshed', stamp),
    teamMembersRefreshed: column('teamMembersRefreshed', stamp),
    unitsOfMeasureRefreshed: column('unitsOfMeasureRefreshed', stamp),
    vatCodesRefreshed: column('vatCodesRefreshed', stamp),
    checkRCVCode: column('checkRCVCode', flag),
    rcvStartDate: column('rcvStartDate', text),
    showBudgetWarnings: column('showBudgetWarnings', code(BudgetWarningsValue)),
    budgetExcess: column('budgetExcess', money),
    orderListRefreshed: column('orderListRefreshed', stamp),
    timeSheetsAlwaysUseDefaultRates: column('timeSheetsAlwaysUseDefaultRates', flag),
    scanningAccess: column('scanningAccess', code(ScanningAccessValue)),
    customersRefreshed: column('customersRefreshed', stamp),
    generateOpportunityNumbers: column('generateOpportunityNumbers', flag),
    amendOpportunityNumbers: column('amendOpportunityNumbers', flag),
    quotesRefreshed: column('quotesRefreshed', stamp),
    showAddressOnTasks: column('showAddressOnTasks', flag),
  }),
);

export const lineTypeTable = new Table(
  TableName.lineTypes,
  () => ({ lineRef: '', lineDescription: '', systemLineType: '', lineMode: 0, companyUuid: '' }),
  column => ({
    lineRef: column('lineRef', text),
    lineDescription: column('lineDescription', text),
    systemLineType: column('systemLineType', text),
    lineMode: column('lineMode', number),
    companyUuid: column('companyUuid', text),
  }),
  'companyUuid',
);
