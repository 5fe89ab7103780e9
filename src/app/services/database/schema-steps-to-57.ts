import { SchemaVersion } from '../../infrastructure/enums/schema-version';
import { TableName } from '../../infrastructure/enums/table-name';
import { initialTables } from './schema-initial-tables';
import { addColumns, createTables, deleteRows, dropTable, renameColumn, step, type SchemaStep } from './schema-step';

/** Orders, plant, photos and approvals. */
export const stepsTo57: readonly SchemaStep[] = [
  step(SchemaVersion.addMissingColumns, 'Add additional Identity fields', [
    addColumns(TableName.identity, 'customerNumber TEXT', 'instanceVersion TEXT'),
  ]),
  step(SchemaVersion.individualContractRefresh, 'Add ability to refresh individual contracts', [
    addColumns(TableName.contract, 'variationsRefreshed TEXT'),
  ]),
  step(SchemaVersion.timeSheetLineTimes, 'Add TimeSheet Line Time calculator', [
    addColumns(TableName.timeSheetLine, 'startTime TEXT', 'endTime TEXT'),
  ]),
  step(SchemaVersion.rcvFields, 'Add Reverse Charge VAT support', [
    addColumns(TableName.company, 'checkRCVCode INTEGER DEFAULT 0', 'rcvStartDate TEXT'),
    addColumns(TableName.supplier, 'reverseChargeVat INTEGER DEFAULT 0'),
    addColumns(TableName.vatRate, 'vatRelated INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addAttachmentTable, 'Add Attachments Table', [
    createTables({
      [TableName.attachment]: `
        uuid TEXT PRIMARY KEY NOT NULL, documentType INTEGER, documentUuid TEXT NOT NULL, companyUuid TEXT,
        dateTaken TEXT`,
    }),
  ]),
  step(SchemaVersion.addImageDataColumn, 'Add support for image descriptions', [
    addColumns(TableName.attachment, 'imageData TEXT'),
  ]),
  step(SchemaVersion.addErrorTable, 'Add Error Table', [
    createTables({
      [TableName.relayError]: `
        uuid TEXT PRIMARY KEY NOT NULL, url TEXT, requestType INTEGER, companyUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.addErrorMessageColumn, 'Add Error Message details', [
    addColumns(TableName.relayError, 'message TEXT'),
  ]),
  step(SchemaVersion.addErrorDateColumn, 'Add Error Message date recorded info', [
    addColumns(TableName.relayError, 'dateRecorded TEXT'),
  ]),
  step(SchemaVersion.addPlantOnHireTables, 'Split On-Hire Plant data from Delivery data', [
    createTables({
      [TableName.plantOnHireOutbox]: initialTables[TableName.delivery],
      [TableName.plantOnHireLineOutbox]: initialTables[TableName.deliveryLine],
    }),
  ]),
  step(SchemaVersion.addPlantOnHireNoteTable, 'Split On-Hire Plant Note data from Delivery data', [
    createTables({ [TableName.plantOnHireNoteOutbox]: initialTables[TableName.deliveryNote] }),
  ]),
  step(SchemaVersion.addContinuousOnlineAccessField, 'Add support for always-online mode', [
    addColumns(TableName.identity, 'hasContinuousOnlineAccess INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addPushTokenField, 'Add Push Notification support', [
    addColumns(TableName.identity, 'pushToken TEXT'),
  ]),
  step(SchemaVersion.addPushNotificationPermissionField, 'Add Push Notification toggle switch', [
    addColumns(TableName.identity, 'pushNotificationsEnabled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addHideBudgetWarningsOption, 'Add support for hiding budget warnings', [
    addColumns(TableName.company, 'showBudgetWarnings INTEGER'),
  ]),
  step(SchemaVersion.addNotificationPermissionRequestDate, 'Add GDPR Notification request date', [
    addColumns(TableName.identity, 'lastNotificationPrompt TEXT'),
  ]),
  step(SchemaVersion.addApprovalTable, 'Add Approvals table', [
    createTables({
      [TableName.approval]: `
        uuid TEXT PRIMARY KEY NOT NULL, documentType INTEGER, companyUuid TEXT, approvalDate TEXT, approvedBy TEXT,
        approvalStatus TEXT, documentTotal TEXT, dateCreated TEXT, dueDate TEXT, documentDate TEXT, projectID INTEGER,
        userName TEXT, projectNumber TEXT, documentNumber TEXT, companyName TEXT, accountReference TEXT,
        transactionType TEXT, sourceDocumentID INTEGER, documentSource INTEGER, approveListRowVersion INTEGER,
        approvalListID INTEGER, internalReference TEXT`,
    }),
  ]),
  step(SchemaVersion.addApprovalLineTable, 'Add Approval Document Details table', [
    createTables({
      [TableName.approvalDocumentLine]: `
        documentDetailID INTEGER, hoursOrQuantity INTEGER, itemCostRate INTEGER, itemCostTotal INTEGER,
        itemVatCode INTEGER, itemVatTotal INTEGER, itemDiscountTotal INTEGER, unitOfMeasure TEXT, itemLineType TEXT,
        description TEXT, accountOrStaffReference TEXT, itemDate TEXT, itemLineTypeDescription TEXT,
        itemPurchaseOrderTotal INTEGER, companyUuid TEXT, approvalUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.renameApprovalIdField, 'Fix Approval Schema typo', [
    renameColumn(TableName.approval, 'approvalListID', 'approveListID'),
  ]),
  step(SchemaVersion.addApprovalUserTable, 'Add Approval User table', [
    createTables({
      [TableName.approvalUser]: `
        approvalsManagerUserName TEXT, approvalsManagerFullName TEXT, approvalsLevel INTEGER, approveUserID INTEGER,
        approveUserRowVersion INTEGER, userApprovalStatus TEXT, userApprovalDate TEXT, userApprovalNote TEXT,
        companyUuid TEXT, approvalUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.addApprovalEmailAddressField, 'Add Approval Email Address field', [
    addColumns(TableName.approval, 'companyEmailAddress TEXT'),
  ]),
  step(SchemaVersion.addApprovalsAccessFlag, 'Add support for Approvals Module (approvalsEnabled)', [
    addColumns(TableName.identity, 'approvalsEnabled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.approvalsSchemaReviewAug20, 'Approvals Schema review, Aug 2020', [
    renameColumn(TableName.approvalUser, 'approvalsManagerUserName', 'approvalChainUserID'),
    renameColumn(TableName.approvalUser, 'approvalsManagerFullName', 'approvalChainUserName'),
    addColumns(TableName.approvalUser, 'projectID INTEGER'),
    renameColumn(TableName.approval, 'userName', 'submitterUserID'),
  ]),
  step(SchemaVersion.addApprovalRecallFlagToDeliveryOrders, 'Add ability to recall Purchase Orders', [
    addColumns(TableName.deliveryOrder, 'wasRecalled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addApprovalRecallFlagToPurchaseOrders, 'Add ability to recall Purchase Orders', [
    addColumns(TableName.purchaseOrderNew, 'wasRecalled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.renameApprovalEmailAddressField, 'Rename Approval Email Address field', [
    renameColumn(TableName.approval, 'companyEmailAddress', 'purchaseOrderEmailAddress'),
  ]),
  step(SchemaVersion.addServerIdToPOLines, 'Add ServerID to PO Lines', [
    addColumns(TableName.purchaseOrderLineNew, 'serverId TEXT'),
  ]),
  step(SchemaVersion.renameApprovalsLevelColumn, 'Rename ApprovalsLevel column', [
    renameColumn(TableName.approvalUser, 'approvalsLevel', 'approvalLevel'),
  ]),
  step(SchemaVersion.addNextApproversColumn, 'Add Next Approvers column', [
    addColumns(TableName.approval, 'nextApprovers TEXT'),
  ]),
  step(SchemaVersion.softPOLineDeletion, 'Make deletion of PO Lines a soft delete', [
    addColumns(TableName.purchaseOrderLineNew, 'isDeleted INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addServerIdToPOs, 'Add ServerID to Purchase Orders', [
    addColumns(TableName.purchaseOrderNew, 'serverId INTEGER', 'rowVersion INTEGER'),
    addColumns(TableName.purchaseOrderLineNew, 'rowVersion INTEGER'),
  ]),
  step(SchemaVersion.addCostExceedBySetting, 'Respect new "Cost Can Exceed Estimate By" flag', [
    addColumns(TableName.company, 'actualCostsMayExceedEstimateByAmount INTEGER'),
  ]),
  step(SchemaVersion.addBudgetExcessField, 'New Budget Excess flag', [
    addColumns(TableName.company, 'budgetExcess INTEGER'),
  ]),
  step(SchemaVersion.addServerQtyFieldToPOs, 'Purchase Order Recall budget improvements', [
    addColumns(
      TableName.purchaseOrderLineNew,
      'serverQty INTEGER',
      'serverNetTotal INTEGER',
      'serverGrossTotal INTEGER',
    ),
  ]),
  step(SchemaVersion.addOrderListRefreshedField, 'Add Order List Refreshed field', [
    addColumns(TableName.company, 'orderListRefreshed TEXT'),
  ]),
  step(SchemaVersion.addDarkModeSupport, 'Add iOS 14 Styling, Dark Mode, etc', [
    addColumns(TableName.appSettings, 'useSystemTheme INTEGER DEFAULT 1', 'preferDarkMode INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addWhatsNewSlideShow, "Add What's New Slide Show", [
    addColumns(TableName.appSettings, 'hasSeenSlideShow INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.renameWhatsNewColumn, 'Allow Whats New to be viewed again', [
    renameColumn(TableName.appSettings, 'hasSeenSlideShow', 'hasSeenWhatsNew'),
  ]),
  step(SchemaVersion.addApprovalReason, 'Add site info to Approvals', [
    addColumns(TableName.approval, 'approvalReason TEXT', 'siteReference TEXT'),
  ]),
  step(SchemaVersion.addSupplierNameToApprovals, 'Add supplier info to Approvals', [
    addColumns(TableName.approval, 'supplierReference TEXT', 'supplierName TEXT'),
  ]),
  step(SchemaVersion.addEstimateDetailsToApprovals, 'Add estimate info to Approvals', [
    addColumns(TableName.approval, 'estimatedQty TEXT', 'estimatedCost TEXT'),
  ]),
  step(SchemaVersion.addBudgetDetailsToApprovalLines, 'Add budget info to Approval Lines', [
    addColumns(
      TableName.approvalDocumentLine,
      'totalQtyRequired INTEGER',
      'totalEstimatedCost INTEGER',
      'orderHoursOrQuantity INTEGER',
      'orderItemCostTotal INTEGER',
    ),
  ]),
  step(SchemaVersion.addApprovalFileTable, 'Add Approval File table', [
    createTables({
      [TableName.approvalFile]: `
        uuid TEXT, approvalUuid TEXT, documentID INTEGER, documentSource INTEGER, fileName TEXT, fileExtension TEXT,
        fileMimeType TEXT, fileContent TEXT, downloadDate TEXT`,
    }),
  ]),
  step(SchemaVersion.addProjectNumberToApprovalLines, 'Add contract info to Approval Lines', [
    addColumns(TableName.approvalDocumentLine, 'contractNumber TEXT'),
  ]),
  step(SchemaVersion.addLineTypeTable, 'Add support for custom Line Types', [
    createTables({
      [TableName.lineTypes]: `
        lineRef TEXT, lineDescription TEXT, systemLineType TEXT, lineMode INTEGER, companyUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.changeFormatOfApprovalDetails, 'Additional Approval Details fields', [
    dropTable(TableName.approvalDocumentLine),
    createTables({
      [TableName.approvalDocumentLine]: `
        documentDetailID INTEGER, hoursOrQuantity INTEGER, itemCostRate INTEGER, itemCostTotal INTEGER,
        itemVatCode INTEGER, itemVatTotal INTEGER, itemDiscountTotal INTEGER, unitOfMeasure TEXT, itemLineType TEXT,
        description TEXT, accountOrStaffReference TEXT, itemDate TEXT, itemLineTypeDescription TEXT,
        itemPurchaseOrderTotal INTEGER, authRequired INTEGER, expectedQty INTEGER, expectedPrice INTEGER,
        contractNumber TEXT, qtyInvoicedOrOrderedToDate INTEGER, costInvoicedOrOrderedToDate INTEGER,
        expectedRate INTEGER, companyUuid TEXT, approvalUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.addPONumberToApprovalDetails, 'Additional Order Number to Approval Detail', [
    deleteRows(TableName.approvalDocumentLine),
    addColumns(TableName.approvalDocumentLine, 'purchaseOrderNumber TEXT'),
  ]),
  step(SchemaVersion.addRetentionToApprovals, 'Add Retention to Approval Detail', [
    deleteRows(TableName.approvalDocumentLine),
    addColumns(TableName.approvalDocumentLine, 'lineRetention INTEGER', 'documentRetention INTEGER'),
  ]),
  step(SchemaVersion.localCachingOfApprovalAttachments, 'Local Caching of Approval Attachments', [
    dropTable(TableName.approvalFile),
    createTables({
      [TableName.approvalFile]: `
        uuid TEXT, approvalUuid TEXT, companyUuid TEXT, fileName TEXT, fileExtension TEXT, fileMimeType TEXT,
        isQORN INTEGER, fileContent TEXT, downloadDate TEXT`,
    }),
  ]),
  step(SchemaVersion.timeSheetsAlwaysUseDefaultRates, 'Add support for always using default pay rates', [
    addColumns(TableName.company, 'timeSheetsAlwaysUseDefaultRates INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.enableWhatsNewVersion51, "Add What's New for future release", [
    { sql: `UPDATE ${TableName.appSettings} SET hasSeenWhatsNew = 0` },
  ]),
  step(
    SchemaVersion.disableWhatsNewVersion51,
    "Ensure existing What's New remains available until new feature launch",
    [{ sql: `UPDATE ${TableName.appSettings} SET hasSeenWhatsNew = 1` }],
  ),
  step(SchemaVersion.reEnableWhatsNewVersion51, "Update What's New with new features for 5.1 release", [
    { sql: `UPDATE ${TableName.appSettings} SET hasSeenWhatsNew = 0` },
  ]),
  step(SchemaVersion.addScanningAccessFlag, 'Add QORN Document Permission check', [
    addColumns(TableName.company, 'scanningAccess INTEGER DEFAULT 0'),
  ]),
];
