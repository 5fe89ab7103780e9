import { TableName } from '../../infrastructure/enums/table-name';
import { initialTables } from './schema-initial-tables';
import { addColumns, createTables, deleteRows, dropTable, renameColumn, step, type SchemaStep } from './schema-step';

/** Orders, plant, photos and approvals. There are no steps 3 and 11. */
export const stepsTo57: readonly SchemaStep[] = [
  step(2, 'Add additional Identity fields', [
    addColumns(TableName.identity, 'customerNumber TEXT', 'instanceVersion TEXT'),
  ]),
  step(4, 'Add ability to refresh individual contracts', [addColumns(TableName.contract, 'variationsRefreshed TEXT')]),
  step(5, 'Add TimeSheet Line Time calculator', [
    addColumns(TableName.timeSheetLine, 'startTime TEXT', 'endTime TEXT'),
  ]),
  step(6, 'Add Reverse Charge VAT support', [
    addColumns(TableName.company, 'checkRCVCode INTEGER DEFAULT 0', 'rcvStartDate TEXT'),
    addColumns(TableName.supplier, 'reverseChargeVat INTEGER DEFAULT 0'),
    addColumns(TableName.vatRate, 'vatRelated INTEGER DEFAULT 0'),
  ]),
  step(7, 'Add Attachments Table', [
    createTables({
      [TableName.attachment]: `
        uuid TEXT PRIMARY KEY NOT NULL, documentType INTEGER, documentUuid TEXT NOT NULL, companyUuid TEXT,
        dateTaken TEXT`,
    }),
  ]),
  step(8, 'Add support for image descriptions', [addColumns(TableName.attachment, 'imageData TEXT')]),
  step(9, 'Add Error Table', [
    createTables({
      [TableName.relayError]: `
        uuid TEXT PRIMARY KEY NOT NULL, url TEXT, requestType INTEGER, companyUuid TEXT`,
    }),
  ]),
  step(10, 'Add Error Message details', [addColumns(TableName.relayError, 'message TEXT')]),
  step(12, 'Add Error Message date recorded info', [addColumns(TableName.relayError, 'dateRecorded TEXT')]),
  step(13, 'Split On-Hire Plant data from Delivery data', [
    createTables({
      [TableName.plantOnHireOutbox]: initialTables[TableName.delivery],
      [TableName.plantOnHireLineOutbox]: initialTables[TableName.deliveryLine],
    }),
  ]),
  step(14, 'Split On-Hire Plant Note data from Delivery data', [
    createTables({ [TableName.plantOnHireNoteOutbox]: initialTables[TableName.deliveryNote] }),
  ]),
  step(15, 'Add support for always-online mode', [
    addColumns(TableName.identity, 'hasContinuousOnlineAccess INTEGER DEFAULT 0'),
  ]),
  step(16, 'Add Push Notification support', [addColumns(TableName.identity, 'pushToken TEXT')]),
  step(17, 'Add Push Notification toggle switch', [
    addColumns(TableName.identity, 'pushNotificationsEnabled INTEGER DEFAULT 0'),
  ]),
  step(18, 'Add support for hiding budget warnings', [addColumns(TableName.company, 'showBudgetWarnings INTEGER')]),
  step(19, 'Add GDPR Notification request date', [addColumns(TableName.identity, 'lastNotificationPrompt TEXT')]),
  step(20, 'Add Approvals table', [
    createTables({
      [TableName.approval]: `
        uuid TEXT PRIMARY KEY NOT NULL, documentType INTEGER, companyUuid TEXT, approvalDate TEXT, approvedBy TEXT,
        approvalStatus TEXT, documentTotal TEXT, dateCreated TEXT, dueDate TEXT, documentDate TEXT, projectID INTEGER,
        userName TEXT, projectNumber TEXT, documentNumber TEXT, companyName TEXT, accountReference TEXT,
        transactionType TEXT, sourceDocumentID INTEGER, documentSource INTEGER, approveListRowVersion INTEGER,
        approvalListID INTEGER, internalReference TEXT`,
    }),
  ]),
  step(21, 'Add Approval Document Details table', [
    createTables({
      [TableName.approvalDocumentLine]: `
        documentDetailID INTEGER, hoursOrQuantity INTEGER, itemCostRate INTEGER, itemCostTotal INTEGER,
        itemVatCode INTEGER, itemVatTotal INTEGER, itemDiscountTotal INTEGER, unitOfMeasure TEXT, itemLineType TEXT,
        description TEXT, accountOrStaffReference TEXT, itemDate TEXT, itemLineTypeDescription TEXT,
        itemPurchaseOrderTotal INTEGER, companyUuid TEXT, approvalUuid TEXT`,
    }),
  ]),
  step(22, 'Fix Approval Schema typo', [renameColumn(TableName.approval, 'approvalListID', 'approveListID')]),
  step(23, 'Add Approval User table', [
    createTables({
      [TableName.approvalUser]: `
        approvalsManagerUserName TEXT, approvalsManagerFullName TEXT, approvalsLevel INTEGER, approveUserID INTEGER,
        approveUserRowVersion INTEGER, userApprovalStatus TEXT, userApprovalDate TEXT, userApprovalNote TEXT,
        companyUuid TEXT, approvalUuid TEXT`,
    }),
  ]),
  step(24, 'Add Approval Email Address field', [addColumns(TableName.approval, 'companyEmailAddress TEXT')]),
  step(25, 'Add support for Approvals Module (approvalsEnabled)', [
    addColumns(TableName.identity, 'approvalsEnabled INTEGER DEFAULT 0'),
  ]),
  step(26, 'Approvals Schema review, Aug 2020', [
    renameColumn(TableName.approvalUser, 'approvalsManagerUserName', 'approvalChainUserID'),
    renameColumn(TableName.approvalUser, 'approvalsManagerFullName', 'approvalChainUserName'),
    addColumns(TableName.approvalUser, 'projectID INTEGER'),
    renameColumn(TableName.approval, 'userName', 'submitterUserID'),
  ]),
  step(27, 'Add ability to recall Purchase Orders', [
    addColumns(TableName.deliveryOrder, 'wasRecalled INTEGER DEFAULT 0'),
  ]),
  step(28, 'Add ability to recall Purchase Orders', [
    addColumns(TableName.purchaseOrderNew, 'wasRecalled INTEGER DEFAULT 0'),
  ]),
  step(29, 'Rename Approval Email Address field', [
    renameColumn(TableName.approval, 'companyEmailAddress', 'purchaseOrderEmailAddress'),
  ]),
  step(30, 'Add ServerID to PO Lines', [addColumns(TableName.purchaseOrderLineNew, 'serverId TEXT')]),
  step(31, 'Rename ApprovalsLevel column', [renameColumn(TableName.approvalUser, 'approvalsLevel', 'approvalLevel')]),
  step(32, 'Add Next Approvers column', [addColumns(TableName.approval, 'nextApprovers TEXT')]),
  step(33, 'Make deletion of PO Lines a soft delete', [
    addColumns(TableName.purchaseOrderLineNew, 'isDeleted INTEGER DEFAULT 0'),
  ]),
  step(34, 'Add ServerID to Purchase Orders', [
    addColumns(TableName.purchaseOrderNew, 'serverId INTEGER', 'rowVersion INTEGER'),
    addColumns(TableName.purchaseOrderLineNew, 'rowVersion INTEGER'),
  ]),
  step(35, 'Respect new "Cost Can Exceed Estimate By" flag', [
    addColumns(TableName.company, 'actualCostsMayExceedEstimateByAmount INTEGER'),
  ]),
  step(36, 'New Budget Excess flag', [addColumns(TableName.company, 'budgetExcess INTEGER')]),
  step(37, 'Purchase Order Recall budget improvements', [
    addColumns(
      TableName.purchaseOrderLineNew,
      'serverQty INTEGER',
      'serverNetTotal INTEGER',
      'serverGrossTotal INTEGER',
    ),
  ]),
  step(38, 'Add Order List Refreshed field', [addColumns(TableName.company, 'orderListRefreshed TEXT')]),
  step(39, 'Add iOS 14 Styling, Dark Mode, etc', [
    addColumns(TableName.appSettings, 'useSystemTheme INTEGER DEFAULT 1', 'preferDarkMode INTEGER DEFAULT 0'),
  ]),
  step(40, "Add What's New Slide Show", [addColumns(TableName.appSettings, 'hasSeenSlideShow INTEGER DEFAULT 0')]),
  step(41, 'Allow Whats New to be viewed again', [
    renameColumn(TableName.appSettings, 'hasSeenSlideShow', 'hasSeenWhatsNew'),
  ]),
  step(42, 'Add site info to Approvals', [addColumns(TableName.approval, 'approvalReason TEXT', 'siteReference TEXT')]),
  step(43, 'Add supplier info to Approvals', [
    addColumns(TableName.approval, 'supplierReference TEXT', 'supplierName TEXT'),
  ]),
  step(44, 'Add estimate info to Approvals', [
    addColumns(TableName.approval, 'estimatedQty TEXT', 'estimatedCost TEXT'),
  ]),
  step(45, 'Add budget info to Approval Lines', [
    addColumns(
      TableName.approvalDocumentLine,
      'totalQtyRequired INTEGER',
      'totalEstimatedCost INTEGER',
      'orderHoursOrQuantity INTEGER',
      'orderItemCostTotal INTEGER',
    ),
  ]),
  step(46, 'Add Approval File table', [
    createTables({
      [TableName.approvalFile]: `
        uuid TEXT, approvalUuid TEXT, documentID INTEGER, documentSource INTEGER, fileName TEXT, fileExtension TEXT,
        fileMimeType TEXT, fileContent TEXT, downloadDate TEXT`,
    }),
  ]),
  step(47, 'Add contract info to Approval Lines', [addColumns(TableName.approvalDocumentLine, 'contractNumber TEXT')]),
  step(48, 'Add support for custom Line Types', [
    createTables({
      [TableName.lineTypes]: `
        lineRef TEXT, lineDescription TEXT, systemLineType TEXT, lineMode INTEGER, companyUuid TEXT`,
    }),
  ]),
  step(49, 'Additional Approval Details fields', [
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
  step(50, 'Additional Order Number to Approval Detail', [
    deleteRows(TableName.approvalDocumentLine),
    addColumns(TableName.approvalDocumentLine, 'purchaseOrderNumber TEXT'),
  ]),
  step(51, 'Add Retention to Approval Detail', [
    deleteRows(TableName.approvalDocumentLine),
    addColumns(TableName.approvalDocumentLine, 'lineRetention INTEGER', 'documentRetention INTEGER'),
  ]),
  step(52, 'Local Caching of Approval Attachments', [
    dropTable(TableName.approvalFile),
    createTables({
      [TableName.approvalFile]: `
        uuid TEXT, approvalUuid TEXT, companyUuid TEXT, fileName TEXT, fileExtension TEXT, fileMimeType TEXT,
        isQORN INTEGER, fileContent TEXT, downloadDate TEXT`,
    }),
  ]),
  step(53, 'Add support for always using default pay rates', [
    addColumns(TableName.company, 'timeSheetsAlwaysUseDefaultRates INTEGER DEFAULT 0'),
  ]),
  step(54, "Add What's New for future release", [{ sql: `UPDATE ${TableName.appSettings} SET hasSeenWhatsNew = 0` }]),
  step(55, "Ensure existing What's New remains available until new feature launch", [
    { sql: `UPDATE ${TableName.appSettings} SET hasSeenWhatsNew = 1` },
  ]),
  step(56, "Update What's New with new features for 5.1 release", [
    { sql: `UPDATE ${TableName.appSettings} SET hasSeenWhatsNew = 0` },
  ]),
  step(57, 'Add QORN Document Permission check', [addColumns(TableName.company, 'scanningAccess INTEGER DEFAULT 0')]),
];
