import { TableName } from '../../infrastructure/enums/table-name';

/** The columns of the initial tables. Schema steps change them later. Never edit this: see `SchemaStep`. */
export const initialTables = {
  [TableName.identity]: `
    accessToken TEXT PRIMARY KEY NOT NULL, brimleyDisplayName TEXT, brimleyUserId TEXT,
    contractEnquiriesEnabled INTEGER DEFAULT 0, customerBlocked INTEGER DEFAULT 0, customerName TEXT,
    instanceDescription TEXT, instanceUri TEXT, mobileEnhancedSecurity INTEGER DEFAULT 0,
    purchaseDeliveriesEnabled INTEGER DEFAULT 1, purchaseOrdersEnabled INTEGER DEFAULT 0,
    relayChannel INTEGER DEFAULT 0, timeSheetsEnabled INTEGER DEFAULT 0, userId TEXT`,
  [TableName.company]: `
    uuid TEXT PRIMARY KEY NOT NULL, id INTEGER, name TEXT, actualCostsMayExceedEstimate INTEGER DEFAULT 0,
    actualQuantityMayExceedEstimate INTEGER DEFAULT 0, checkingTimeSheetsAllowed INTEGER DEFAULT 0,
    checkingPurchaseOrdersAllowed INTEGER DEFAULT 0, defaultItemReference TEXT, defaultLineType TEXT,
    defaultPayCode INTEGER, defaultTimeSheetCheckedStatus INTEGER, defaultPurchaseOrderCheckedStatus INTEGER,
    enterTimeSheets INTEGER, gangTimeSheetsAllowed INTEGER DEFAULT 0, internalRefRequired INTEGER DEFAULT 0,
    timeSheetsCanAmendRate INTEGER DEFAULT 0, useMinorWorks INTEGER DEFAULT 0,
    warnIfExceedEstimatedPrice INTEGER DEFAULT 0, warnIfExceedEstimatedQuantity INTEGER DEFAULT 0,
    purchaseOrderAuthLimit INTEGER, generatePurchaseOrderNumbers INTEGER DEFAULT 0,
    amendPurchaseOrderNumbers INTEGER DEFAULT 0, marginPercentCalculationBasis INTEGER,
    processOwnTimeSheetsOnly INTEGER DEFAULT 0, userEmailAddress TEXT, useLineTotalPODiscounts INTEGER DEFAULT 0,
    clientsRefreshed TEXT, contractEnquiryRefreshed TEXT, contractsRefreshed TEXT, defaultContractId INTEGER,
    sitesRefreshed TEXT, suppliersRefreshed TEXT, teamMembersRefreshed TEXT, unitsOfMeasureRefreshed TEXT,
    vatCodesRefreshed TEXT`,
  [TableName.client]: `
    uuid TEXT PRIMARY KEY NOT NULL, accountReference TEXT, companyName TEXT, companyUuid TEXT NOT NULL`,
  [TableName.contractEnquiry]: `
    uuid TEXT PRIMARY KEY NOT NULL, accountReference TEXT, actualCostPriceTotal INTEGER, actualPriceLabour INTEGER,
    actualPriceMaterials INTEGER, actualPricePlant INTEGER, actualPriceSubContractors INTEGER,
    actualPriceSundries INTEGER, budgetPercentSpent INTEGER, clientName TEXT, contractTypeLetterAndNumber TEXT,
    dateOrderAccepted TEXT, estimatedCostLabour INTEGER, estimatedCostMaterials INTEGER, estimatedCostPlant INTEGER,
    estimatedCostSubContractors INTEGER, estimatedCostSundries INTEGER, estimatedCostTotal INTEGER,
    estimatedRevenueInvoicedPercent INTEGER, estimatedRevenueTotal INTEGER, finalSalesInvoiceDate TEXT,
    interimRetentionPercentage INTEGER, mainContractorDiscountPercentage INTEGER,
    marginPercentCalculationBasis INTEGER, osOrders INTEGER, outstanding INTEGER, outstandingAppliedValue INTEGER,
    outstandingPurchaseRetention INTEGER, profitLoss INTEGER, projectEndDate TEXT, projectStartDate TEXT,
    projectStatus INTEGER, purchaseOrderCostMaterials INTEGER, purchaseOrderCostPlant INTEGER,
    purchaseOrderCostSubContractors INTEGER, purchaseOrderCostSundries INTEGER, purchaseOrderPriceLabour INTEGER,
    purchaseOrderPriceTotal INTEGER, retentionReleaseDate TEXT, salesLedgerAllLocations INTEGER, siteReference TEXT,
    totalRevenueDiscountValue INTEGER, totalRevenueGrossValue INTEGER, totalRevenueNetValue INTEGER,
    totalRevenueRetentionValue INTEGER, totalSalesApplicationDiscountValue INTEGER,
    totalSalesApplicationGrossValue INTEGER, totalSalesApplicationNetValue INTEGER,
    totalSalesApplicationRetentionValue INTEGER, totalSalesCertificateDiscountValue INTEGER,
    totalSalesCertificateGrossValue INTEGER, totalSalesCertificateNetValue INTEGER,
    totalSalesCertificateRetentionValue INTEGER, companyUuid TEXT NOT NULL`,
  [TableName.contract]: `
    uuid TEXT PRIMARY KEY NOT NULL, contractType INTEGER, contractNumber TEXT, accountReference TEXT,
    clientName TEXT, siteReference TEXT, subContractorsVatCodeFromPurchaseLedger INTEGER DEFAULT 0, address1 TEXT,
    address2 TEXT, addressTown TEXT, addressCounty TEXT, postCode TEXT, companyUuid TEXT NOT NULL`,
  [TableName.variation]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, contractUuid TEXT NOT NULL, number INTEGER, title TEXT`,
  [TableName.itemReference]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, itemReference TEXT, itemLineType TEXT, description TEXT,
    unitOfMeasure TEXT, costRate INTEGER, previousCost INTEGER, estimatedTotalQuantity INTEGER,
    previousQuantity INTEGER, estimatedTotalCost INTEGER, projectId INTEGER, purchaseVatCode INTEGER,
    plantDuration INTEGER, plantDurationPeriod INTEGER, purchaseInvoiceQuantity INTEGER,
    actualCostPriceTotal INTEGER, purchaseDeliveryQuantity INTEGER, allowTimeSheetPostings INTEGER DEFAULT 0,
    allowPurchaseOrderPostings INTEGER DEFAULT 0, contractVariationUuid TEXT NOT NULL`,
  [TableName.deliveryOrder]: `
    uuid TEXT PRIMARY KEY NOT NULL, poNumber TEXT, poDate TEXT, internalRef TEXT, supplierRef TEXT,
    supplierName TEXT, transactionType TEXT, siteReference TEXT, contractNumbers TEXT, dueDate TEXT,
    siteAddress TEXT, orderStatus INTEGER, companyUuid TEXT NOT NULL`,
  [TableName.deliveryOrderLine]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, lineId TEXT, itemDueDate TEXT, contractNumber TEXT, voNumber INTEGER,
    itemRef TEXT, description TEXT, units TEXT, quantityOrdered INTEGER, quantityDeliveredPreviously INTEGER,
    quantityDeliveredThis INTEGER, itemLineMode INTEGER, itemPlantDuration INTEGER, plantHireQuantity INTEGER,
    purchaseOrderUuid TEXT NOT NULL`,
  [TableName.site]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, siteRef TEXT, address1 TEXT, address2 TEXT, addressTown TEXT,
    addressCounty TEXT, postCode TEXT, accountReference TEXT, companyUuid TEXT NOT NULL`,
  [TableName.supplier]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, name TEXT, emailAddress TEXT, postCode TEXT, accountReference TEXT,
    defaultVatCode INTEGER, companyUuid TEXT NOT NULL`,
  [TableName.purchaseOrderNew]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, supplierId TEXT, purchaseOrderNumber TEXT, orderDate TEXT, dueDate TEXT,
    internalReference TEXT, checkedStatus INTEGER DEFAULT 0, emailAddress TEXT, accountReference TEXT,
    addressLine1 TEXT, addressLine2 TEXT, addressTown TEXT, addressCounty TEXT, addressPostCode TEXT, siteId TEXT,
    siteReference TEXT, note TEXT, contractId TEXT, contractNumber TEXT, contractType INTEGER,
    variationNumber INTEGER, hasBeenSent INTEGER DEFAULT 0, isDirty INTEGER DEFAULT 0, isNew INTEGER DEFAULT 1,
    emailRequested INTEGER DEFAULT 0, wasMovedManually INTEGER DEFAULT 0, isOverLimit INTEGER DEFAULT 0,
    originalPoNumber TEXT, companyUuid TEXT NOT NULL`,
  [TableName.purchaseOrderLineNew]: `
    uuid TEXT PRIMARY KEY NOT NULL, contractId TEXT NOT NULL, contractNumber TEXT, contractType INTEGER,
    variationNumber INTEGER, itemReference TEXT, lineType TEXT, description TEXT, quantity INTEGER,
    unitOfMeasure TEXT, price TEXT, discountPercent INTEGER, discount TEXT, unitDiscount TEXT, netTotal INTEGER,
    vatCode INTEGER, vatAmount INTEGER, grossTotal INTEGER, dueDate TEXT, lineText TEXT, plantHireQuantity INTEGER,
    itemPlantDuration INTEGER, itemPlantHirePeriod INTEGER, isNew INTEGER DEFAULT 1, isPlantHire INTEGER DEFAULT 0,
    needsAttention INTEGER DEFAULT 0, costExceedsEstimate INTEGER DEFAULT 0, qtyExceedsEstimate INTEGER DEFAULT 0,
    vatCodeTakenFromSupplier INTEGER DEFAULT 0, purchaseOrderUuid TEXT`,
  [TableName.delivery]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, poNumber TEXT NOT NULL, postedDate TEXT, deliveryNumber TEXT,
    deliveryDate TEXT, internalRef TEXT, supplierRef TEXT, supplierName TEXT, transactionType TEXT,
    siteReference TEXT, queryFlag INTEGER DEFAULT 0, purchaseDeliveryRowVersion INTEGER, isDirty INTEGER DEFAULT 0,
    isLocked INTEGER DEFAULT 0, isOffHirePlant INTEGER DEFAULT 0, wasMovedManually INTEGER DEFAULT 0,
    isInOutbox INTEGER DEFAULT 0, companyUuid TEXT NOT NULL, hasBeenSent INTEGER DEFAULT 0, purchaseOrderUuid TEXT`,
  [TableName.deliveryLine]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, deliveryUuid TEXT NOT NULL, purchaseOrderId TEXT,
    purchaseOrderLineId TEXT, contractNumber TEXT, voNumber INTEGER, itemRef TEXT, lineDescription TEXT, units TEXT,
    quantityOrdered INTEGER, quantityDeliveredPreviously INTEGER, quantityDeliveredThis INTEGER,
    itemLineMode INTEGER, itemPlantDuration INTEGER, plantHireQuantity INTEGER, itemHireStartDate TEXT,
    itemHireStartReference TEXT, itemHireStartQuantity INTEGER, itemHireEndQuantity INTEGER,
    itemHireEndReference TEXT, itemHireEndDate TEXT, purchaseDeliveryDetailRowVersion INTEGER,
    isPlantHire INTEGER DEFAULT 0`,
  [TableName.deliveryNote]: `
    uuid TEXT PRIMARY KEY NOT NULL, deliveryUuid TEXT NOT NULL, note TEXT, queryFlag INTEGER DEFAULT 0`,
  [TableName.employee]: `
    uuid TEXT PRIMARY KEY NOT NULL, staffReference TEXT, name TEXT, defaultLineType TEXT, defaultItemReference TEXT,
    defaultPayCode INTEGER, defaultCostRate INTEGER, accountOnHold INTEGER DEFAULT 0, companyUuid TEXT NOT NULL`,
  [TableName.payCode]: `
    uuid TEXT PRIMARY KEY NOT NULL, employeeUuid TEXT NOT NULL, payCode INTEGER, description TEXT, quantity INTEGER,
    rate INTEGER, taxFlag INTEGER DEFAULT 0, nicFlag INTEGER DEFAULT 0, isDeduction INTEGER DEFAULT 0`,
  [TableName.timeSheet]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, employeeId TEXT, displayName TEXT, date TEXT, weekNumber INTEGER,
    internalReference TEXT, description TEXT, documentChecked INTEGER DEFAULT 0, note TEXT,
    hasBeenSent INTEGER DEFAULT 0, isDirty INTEGER DEFAULT 0, isNew INTEGER DEFAULT 0,
    wasMovedManually INTEGER DEFAULT 0, companyUuid TEXT NOT NULL`,
  [TableName.timeSheetLine]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, timeSheetUuid TEXT NOT NULL, employeeId TEXT, date TEXT,
    contractId TEXT, contractNumber TEXT, contractType INTEGER, siteReference TEXT, variationNumber INTEGER,
    itemReference TEXT, lineType INTEGER, description TEXT, hours INTEGER, payCode INTEGER, rate INTEGER, units TEXT,
    lineText TEXT, paymentType TEXT, total INTEGER, isNew INTEGER DEFAULT 1, qtyExceedsEstimate INTEGER DEFAULT 0,
    costExceedsEstimate INTEGER DEFAULT 0`,
  [TableName.unitOfMeasure]: `
    uuid TEXT PRIMARY KEY NOT NULL, id TEXT, description TEXT, reference TEXT, companyUuid TEXT NOT NULL`,
  [TableName.vatRate]: `
    uuid TEXT PRIMARY KEY NOT NULL, vatCode INTEGER, vatCodeText TEXT, vatRatePercentage INTEGER,
    companyUuid TEXT NOT NULL`,
  [TableName.appSettings]: `
    rowNumber INTEGER PRIMARY KEY NOT NULL, nudgeSlidingItems INTEGER DEFAULT 1, scrollLists INTEGER DEFAULT 1,
    selectedCompanyUuid TEXT, orderFilter TEXT, dateDisplayFormat TEXT`,
} as const;
