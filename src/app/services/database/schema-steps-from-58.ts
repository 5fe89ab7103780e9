import { ContractProjectStatus } from '../../infrastructure/enums/orders';
import { SchemaVersion } from '../../infrastructure/enums/schema-version';
import { TableName } from '../../infrastructure/enums/table-name';
import {
  addColumns,
  addDownloadedColumns,
  createTables,
  deleteRows,
  rebuildTables,
  step,
  type SchemaStep,
} from './schema-step';

const address = ['address1 TEXT', 'address2 TEXT', 'addressTown TEXT', 'addressCounty TEXT', 'addressPostCode TEXT'];

/** Diary, customers, opportunities and tasks. New steps go at the end. */
export const stepsFrom58: readonly SchemaStep[] = [
  step(SchemaVersion.addDiaryEventsTable, 'Add Diary Events table', [
    createTables({
      [TableName.diaryEntry]: `
        uuid TEXT PRIMARY KEY NOT NULL, id INTEGER, startDate TEXT, startTime TEXT, companyRef TEXT, companyName TEXT,
        arrangedFor TEXT, purpose TEXT, endDate TEXT, duration TEXT, updatedAt INTEGER, companyUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.addEntryTypeToDiary, 'Add Event Type support', [
    addColumns(TableName.diaryEntry, 'eventType TEXT'),
  ]),
  step(SchemaVersion.addEndTimeToDiary, 'Add EndTime column to Diary', [
    addColumns(TableName.diaryEntry, 'endTime TEXT'),
  ]),
  step(SchemaVersion.rememberDiaryViewPreference, 'Remember Diary View preference', [
    addColumns(TableName.appSettings, 'diaryView TEXT'),
  ]),
  step(SchemaVersion.addEventTypeColorTable, 'Add user-defined Event Type Colour support', [
    createTables({
      [TableName.diaryColor]: `
        uuid TEXT PRIMARY KEY NOT NULL, entryType TEXT, entryColour TEXT, companyUuid TEXT`,
    }),
  ]),
  step(SchemaVersion.addNotesToDiaryEntry, 'Add Diary Entry Notes', [addColumns(TableName.diaryEntry, 'notes TEXT')]),
  step(SchemaVersion.addContractInfoToDiaryEntry, 'Add Diary Entry Contract Info', [
    addColumns(TableName.diaryEntry, 'quoteNo INTEGER DEFAULT 0', 'refNo TEXT'),
  ]),
  step(SchemaVersion.addDiaryAccessFlag, 'Add support for Diary Module', [
    addColumns(TableName.identity, 'diaryEnabled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addContractNoToDiary, 'Add Contract Description to Diary Entries', [
    deleteRows(TableName.diaryEntry),
  ]),
  step(SchemaVersion.addCompanyTypeToDiaryEntries, 'Add Company Type to Diary Entries', [
    addColumns(TableName.diaryEntry, 'companyType TEXT'),
  ]),
  step(SchemaVersion.addCustomerTable, 'Add Customers Table', [
    createTables({
      [TableName.customer]: `
        uuid TEXT PRIMARY KEY NOT NULL, id INTEGER, name TEXT, postCode TEXT, emailAddress TEXT, accountReference TEXT,
        defaultVatCode INTEGER, companyUuid TEXT, reverseChargeVat INTEGER DEFAULT 0`,
    }),
  ]),
  step(SchemaVersion.addCustomerService, 'Add Customer Dropdowns support', [
    addColumns(TableName.company, 'customersRefreshed TEXT'),
  ]),
  step(SchemaVersion.addContractQuoteNumber, 'Add QuoteNumber field to Contracts', [
    deleteRows(TableName.contract),
    addColumns(TableName.contract, 'quoteNumber INTEGER'),
  ]),
  step(SchemaVersion.addOpportunitiesTable, 'Add Opportunities table', [
    createTables({
      [TableName.opportunity]: `
        uuid TEXT PRIMARY KEY NOT NULL, companyUuid TEXT, serverId INTEGER, rowVersion INTEGER, itemNumber INTEGER,
        oppNumber TEXT, jobName TEXT, address1 TEXT, address2 TEXT, address3 TEXT, address4 TEXT, address5 TEXT,
        address6 TEXT, useClientRef INTEGER, clientRef TEXT, clientName TEXT, clientAddress1 TEXT, clientAddress2 TEXT,
        clientAddress3 TEXT, clientAddress4 TEXT, clientAddress5 TEXT, clientAddress6 TEXT, clientContact TEXT,
        clientTelephone TEXT, returnDate TEXT, decisionDate TEXT, estimatedCloseDate TEXT, estimatedRevenue INTEGER,
        estimatedCosts INTEGER, estimatedMargin INTEGER, assignedTo TEXT, statusRef TEXT, stageRef TEXT,
        exclude INTEGER, noteNumber INTEGER, quoteNumber INTEGER, dupParentJobNumber TEXT, dupParentId INTEGER,
        dupRootJobNumber TEXT, dupRootId INTEGER, returnDone INTEGER, decisionDone INTEGER, closeDone INTEGER,
        complete INTEGER, level INTEGER, startDate TEXT, endDate TEXT, notes TEXT`,
    }),
  ]),
  step(SchemaVersion.addOpportunitiesPreReqs, 'Add Opportunities Prerequisites table', [
    createTables({
      [TableName.opportunityStage]: `
        uuid TEXT PRIMARY KEY NOT NULL, companyUuid TEXT, serverId INTEGER, rowVersion INTEGER, stageRef TEXT,
        stageDesc TEXT`,
      [TableName.opportunityStatus]: `
        uuid TEXT PRIMARY KEY NOT NULL, companyUuid TEXT, serverId INTEGER, rowVersion INTEGER, statusRef TEXT,
        statusDesc TEXT, assignedTo TEXT`,
    }),
  ]),
  step(SchemaVersion.addCustomerAddresses, 'Add Customer Address fields', [
    addColumns(TableName.customer, 'addressLine1 TEXT', 'addressLine2 TEXT', 'town TEXT', 'county TEXT'),
  ]),
  step(SchemaVersion.addCustomerAddresses2, 'Add Customer Contact Info fields', [
    addDownloadedColumns(TableName.customer, 'telephone TEXT', 'contactName TEXT'),
  ]),
  step(SchemaVersion.addAdditionalOpportunityPreReqs, 'Add Completion Reason and Discovery Method tables', [
    createTables({
      [TableName.completionReason]: `
        uuid TEXT PRIMARY KEY NOT NULL, companyUuid TEXT, reasonRef TEXT, reasonDesc TEXT`,
      [TableName.method]: `
        uuid TEXT PRIMARY KEY NOT NULL, companyUuid TEXT, serverId INTEGER, methodDesc TEXT`,
    }),
  ]),
  step(SchemaVersion.addOpportunityCompletionDetails, 'Add Completion details to Opportunities', [
    addColumns(TableName.opportunity, 'methodRef TEXT', 'completionReasonRef TEXT'),
  ]),
  step(SchemaVersion.addOpportunitiesAccessFlag, 'Add support for Opportunities Module (opportunitiesEnabled)', [
    addColumns(TableName.identity, 'opportunitiesEnabled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addDiaryParentId, 'Add Parent Document ID to Diary Entries', [
    addColumns(TableName.diaryEntry, 'entrySourceId INTEGER'),
  ]),
  step(SchemaVersion.addConDetailsToOpportunities, 'Add Contract details to Opportunities', [
    addColumns(TableName.opportunity, 'functionType TEXT', 'quoteRef TEXT', 'contractRef TEXT'),
  ]),
  step(SchemaVersion.addOppNumberGenerationSettings, 'Add Opportunity Number Generation settings', [
    addColumns(
      TableName.company,
      'generateOpportunityNumbers INTEGER DEFAULT 1',
      'amendOpportunityNumbers INTEGER DEFAULT 0',
    ),
  ]),
  step(SchemaVersion.addFunctionToDiary, 'Add FunctionType to Diary Entries', [
    addColumns(TableName.diaryEntry, 'functionType TEXT'),
  ]),
  step(SchemaVersion.addOpportunityTaskJoinField, 'Add Opportunity / Task join field', [
    addColumns(TableName.opportunity, 'taskDocId INTEGER DEFAULT NULL'),
  ]),
  step(SchemaVersion.addTasksTable, 'Add Tasks table', [
    createTables({
      [TableName.task]: `
        uuid TEXT PRIMARY KEY NOT NULL, companyUuid TEXT, relatedDocServerId INTEGER, relatedDocType INTEGER,
        serverId INTEGER, rowVersion INTEGER, itemRef TEXT, multilineText TEXT, assignedTo TEXT,
        completePercent INTEGER, startDate TEXT, endDate TEXT, completed INTEGER, completeDate TEXT,
        itemNumber INTEGER, prevLevel INTEGER, nestedSection INTEGER, compNew INTEGER`,
    }),
  ]),
  step(SchemaVersion.addTaskRefreshDatesTable, 'Add Task Refresh Date stamps', [
    createTables({
      [TableName.taskRefreshDates]: `
        id INTEGER NOT NULL PRIMARY KEY, companyUuid TEXT, documentId INTEGER, documentType INTEGER, refreshDate TEXT`,
    }),
  ]),
  step(SchemaVersion.addTaskEditorFields, 'Add Editor fields to Tasks', [
    addColumns(
      TableName.task,
      'duration INTEGER DEFAULT 0',
      'startOffset INTEGER DEFAULT 0',
      'dateMode INTEGER DEFAULT 0',
      'addToDiary INTEGER DEFAULT 0',
      'autoAssign INTEGER DEFAULT 0',
      'title TEXT',
      'sortOrder INTEGER DEFAULT 0',
      'textFileNo INTEGER DEFAULT 0',
      'endOffset INTEGER DEFAULT 0',
      'compItem INTEGER DEFAULT 0',
    ),
  ]),
  step(SchemaVersion.addContractTaskDetails, 'Add Task info to Contract List', [
    addColumns(TableName.contract, 'taskItemNumber INTEGER DEFAULT 0', 'projectStartDate TEXT', 'projectEndDate TEXT'),
  ]),
  step(SchemaVersion.addTaskRecursionFields, 'Add support for Recursive Tasks', [
    addColumns(
      TableName.task,
      'recDuration INTEGER DEFAULT 0',
      'recPattern INTEGER DEFAULT 0',
      'recRepeat INTEGER DEFAULT 0',
      'recWeekdays INTEGER DEFAULT 0',
      'recMonday INTEGER DEFAULT 0',
      'recTuesday INTEGER DEFAULT 0',
      'recWednesday INTEGER DEFAULT 0',
      'recThursday INTEGER DEFAULT 0',
      'recFriday INTEGER DEFAULT 0',
      'recSaturday INTEGER DEFAULT 0',
      'recSunday INTEGER DEFAULT 0',
      'recMonthMode INTEGER DEFAULT 0',
      'recDayOfMonth INTEGER DEFAULT 0',
      'recMonthWeekNo INTEGER DEFAULT 0',
      'recMonthWeekDay INTEGER DEFAULT 0',
      'recYearMode INTEGER DEFAULT 0',
      'recMonthOfYear INTEGER DEFAULT 0',
    ),
  ]),
  step(SchemaVersion.addQuoteNoToTasks, 'Add Quote Number to Tasks', [
    addColumns(TableName.task, 'quoteNo INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.migrateTimesheetLinesToNewTable, 'Migrate Timesheet Lines to new schema', [
    rebuildTables({
      [TableName.timeSheetLine]: `
        uuid TEXT PRIMARY KEY NOT NULL, id TEXT, timeSheetUuid TEXT NOT NULL, employeeId TEXT, date TEXT,
        contractId TEXT, contractNumber TEXT, contractType INTEGER, siteReference TEXT, variationNumber INTEGER,
        itemReference TEXT, lineType TEXT, description TEXT, hours INTEGER, payCode INTEGER, rate INTEGER, units TEXT,
        lineText TEXT, paymentType TEXT, total INTEGER, isNew INTEGER DEFAULT 1, qtyExceedsEstimate INTEGER DEFAULT 0,
        costExceedsEstimate INTEGER DEFAULT 0, startTime TEXT, endTime TEXT`,
    }),
  ]),
  step(SchemaVersion.addProjectStatusToContract, 'Add Project Status to Contract', [
    addColumns(TableName.contract, 'projectStatus INTEGER DEFAULT 3'),
  ]),
  step(SchemaVersion.addTasksAccessFlag, 'Add support for Tasks Module (tasksEnabled)', [
    addColumns(TableName.identity, 'tasksEnabled INTEGER DEFAULT 0'),
  ]),
  step(SchemaVersion.addAssignedToFieldToContracts, 'Add Project Manager to Contracts table', [
    addColumns(TableName.contract, 'assignedTo TEXT'),
  ]),
  step(SchemaVersion.addQuoteSupport, 'Add Quotation Support', [addColumns(TableName.company, 'quotesRefreshed TEXT')]),
  step(SchemaVersion.addProjectIdToContractTable, 'Add Quotation Support', [
    addColumns(TableName.contract, 'projectId INTEGER'),
  ]),
  step(SchemaVersion.addTaskListIdToDiaryEntry, 'Add Diary Integration for Tasks', [
    addColumns(TableName.diaryEntry, 'taskListId INTEGER'),
  ]),
  step(SchemaVersion.addVivovOvevavLinksToTasks, 'Link Tasks Module to Vivov Ovevav', [
    addColumns(
      TableName.task,
      'vivovOvevavItemNum INTEGER DEFAULT 0',
      'vivovOvevavItemRef TEXT',
      'vivovOvevavVariationNumber INTEGER DEFAULT 0',
    ),
    addColumns(TableName.itemReference, 'vivovOvevavItemNum INTEGER'),
  ]),
  step(SchemaVersion.showAddressOnTasks, 'Show Addresses on Tasks / Diary', [
    addColumns(TableName.company, 'showAddressOnTasks INTEGER DEFAULT 0'),
    addColumns(TableName.task, ...address),
    addColumns(TableName.diaryEntry, ...address),
  ]),
  step(SchemaVersion.addVOStatusField, 'Add Variation Status field', [
    addColumns(TableName.variation, 'variationStatus INTEGER'),
  ]),
  step(SchemaVersion.addPoCheckedStatusToDeliveryOrders, 'Add ability to filter to checked Orders in Delivery Module', [
    addColumns(TableName.deliveryOrder, 'documentChecked INTEGER'),
  ]),
  step(SchemaVersion.addUnconfirmedDocuments, 'Remember documents whose arrival was not confirmed', [
    createTables({ [TableName.unconfirmedDocument]: 'uuid TEXT PRIMARY KEY NOT NULL' }),
  ]),
  step(SchemaVersion.lockPlantOnHire, 'Keep plant locked when its off-hire is deleted', [
    {
      sql: `UPDATE ${TableName.delivery} AS plant SET isLocked = 1, wasMovedManually = offHire.wasMovedManually
        FROM ${TableName.plantOnHireOutbox} AS offHire
        WHERE plant.isOffHirePlant = 1 AND plant.companyUuid = offHire.companyUuid AND plant.id = offHire.id
          AND offHire.hasBeenSent = 1 AND plant.purchaseDeliveryRowVersion <= offHire.purchaseDeliveryRowVersion`,
    },
  ]),
  step(SchemaVersion.addBookedItemToPOLines, 'Remember which cost items recalled order lines are booked to', [
    addColumns(
      TableName.purchaseOrderLineNew,
      'bookedContractId TEXT',
      'bookedVariationNumber INTEGER',
      'bookedItemReference TEXT',
    ),
    {
      sql: `UPDATE ${TableName.purchaseOrderLineNew} SET bookedContractId = contractId,
        bookedVariationNumber = variationNumber, bookedItemReference = itemReference`,
    },
  ]),
  step(SchemaVersion.addCountedDocuments, 'Remember deliveries that the downloaded orders include', [
    createTables({ [TableName.countedDocument]: 'uuid TEXT PRIMARY KEY NOT NULL' }),
    {
      sql: `INSERT INTO ${TableName.countedDocument} SELECT uuid FROM ${TableName.delivery} WHERE hasBeenSent = 1
        UNION SELECT uuid FROM ${TableName.plantOnHireOutbox} WHERE hasBeenSent = 1`,
    },
  ]),
  step(SchemaVersion.refreshDeletedLists, 'Download Contracts and Customers again after an upgrade deleted them', [
    {
      sql: `UPDATE ${TableName.company} AS company SET contractsRefreshed = NULL
        WHERE NOT EXISTS (SELECT 1 FROM ${TableName.contract}
          WHERE companyUuid = company.uuid AND projectStatus IS NOT ${ContractProjectStatus.quote})`,
    },
    {
      sql: `UPDATE ${TableName.company} AS company SET customersRefreshed = NULL
        WHERE NOT EXISTS (SELECT 1 FROM ${TableName.customer} WHERE companyUuid = company.uuid)`,
    },
  ]),
];
