import type { Statement } from '../../../infrastructure/database/sql';
import { TableName } from '../../../infrastructure/enums/table-name';
import type { RefreshStamp, RefreshStamps } from '../../../services/account/marlo-company.service';
import {
  contractIsInUse,
  employeeIsInUse,
  supplierIsInUse,
  valuesIn,
  valuesInUnsent,
} from '../../../services/document/records-in-use';
import type { CleanUpChoice, CompanyCleanUpSetting } from './company-clean-up-setting';

interface CleanedDocuments {
  readonly unsent: CleanUpChoice;
  readonly sent: CleanUpChoice;
  readonly table: TableName;
  /** SQL condition for other rows of the table, which always stay. */
  readonly except?: string;
  /** Child tables, each with the column that refers to the document. */
  readonly children: readonly (readonly [table: TableName, column: string])[];
}

interface CleanedList {
  readonly choice: CleanUpChoice;
  readonly table: TableName;
  readonly stamp?: RefreshStamp;
  /** SQL condition for rows that stay. */
  readonly except?: string;
  readonly children?: readonly [table: TableName, column: string];
}

const photos = [TableName.attachment, 'documentUuid'] as const;

const documents: readonly CleanedDocuments[] = [
  {
    unsent: 'cleanOutboxDelivery',
    sent: 'cleanSentDeliveries',
    table: TableName.delivery,
    except: 'isOffHirePlant = 1',
    children: [[TableName.deliveryLine, 'deliveryUuid'], [TableName.deliveryNote, 'deliveryUuid'], photos],
  },
  {
    unsent: 'cleanOutboxPlantHire',
    sent: 'cleanSentPlantHire',
    table: TableName.plantOnHireOutbox,
    children: [
      [TableName.plantOnHireLineOutbox, 'deliveryUuid'],
      [TableName.plantOnHireNoteOutbox, 'deliveryUuid'],
    ],
  },
  {
    unsent: 'cleanOutboxTimeSheets',
    sent: 'cleanSentTimeSheets',
    table: TableName.timeSheet,
    children: [[TableName.timeSheetLine, 'timeSheetUuid'], photos],
  },
  {
    unsent: 'cleanOutboxPurchaseOrders',
    sent: 'cleanSentPurchaseOrders',
    table: TableName.purchaseOrderNew,
    children: [[TableName.purchaseOrderLineNew, 'purchaseOrderUuid'], photos],
  },
];

/** The user's own record says whether the office has locked the account. */
const isUser = `staffReference COLLATE NOCASE IN (SELECT brimleyUserId FROM ${TableName.identity})`;
const isDefaultContract = `uuid IN (${valuesIn('defaultContractId', TableName.company, 'TRUE')})`;
const ordersToDeliver = [
  valuesIn('purchaseOrderUuid', TableName.delivery, 'hasBeenSent = 0 AND isOffHirePlant = 0'),
  valuesInUnsent('purchaseOrderUuid', TableName.plantOnHireOutbox),
].join(' UNION ');

const lists: readonly CleanedList[] = [
  { choice: 'cleanTasks', table: TableName.task },
  { choice: 'cleanTasks', table: TableName.taskRefreshDates },
  { choice: 'cleanContractEnquiry', table: TableName.contractEnquiry, stamp: 'contractEnquiryRefreshed' },
  {
    choice: 'cleanContracts',
    table: TableName.contract,
    stamp: 'contractsRefreshed',
    except: `${contractIsInUse} OR ${isDefaultContract}`,
  },
  {
    choice: 'cleanEmployees',
    table: TableName.employee,
    stamp: 'teamMembersRefreshed',
    except: `${employeeIsInUse} OR ${isUser}`,
    children: [TableName.payCode, 'employeeUuid'],
  },
  { choice: 'cleanSites', table: TableName.site, stamp: 'sitesRefreshed' },
  {
    choice: 'cleanSuppliers',
    table: TableName.supplier,
    stamp: 'suppliersRefreshed',
    except: supplierIsInUse,
  },
  { choice: 'cleanVatRates', table: TableName.vatRate, stamp: 'vatCodesRefreshed' },
  { choice: 'cleanUnitsOfMeasure', table: TableName.unitOfMeasure, stamp: 'unitsOfMeasureRefreshed' },
  {
    choice: 'cleanDeliveryOrders',
    table: TableName.deliveryOrder,
    stamp: 'orderListRefreshed',
    except: `uuid IN (${ordersToDeliver})`,
    children: [TableName.deliveryOrderLine, 'purchaseOrderUuid'],
  },
  { choice: 'cleanRelayErrors', table: TableName.relayError },
];

/** Deletes the chosen data of a company. Documents go first, so that records that only they used can go as well. */
export function cleanUpStatements(setting: CompanyCleanUpSetting, companyUuid: string): Statement[] {
  return [
    ...documents.flatMap(kind => [
      ...(setting[kind.unsent] ? deleteDocuments(kind, false, companyUuid) : []),
      ...(setting[kind.sent] ? deleteDocuments(kind, true, companyUuid) : []),
    ]),
    ...lists.filter(({ choice }) => setting[choice]).flatMap(list => deleteList(list, companyUuid)),
  ];
}

/** Marks cleaned lists as never downloaded, even if some of their rows had to stay. */
export function clearedStamps(setting: CompanyCleanUpSetting): RefreshStamps {
  return Object.fromEntries(lists.flatMap(({ choice, stamp }) => (stamp && setting[choice] ? [[stamp, null]] : [])));
}

function deleteDocuments(
  { table, except = 'FALSE', children }: CleanedDocuments,
  sent: boolean,
  companyUuid: string,
): Statement[] {
  const condition = `companyUuid = ? AND hasBeenSent = ${Number(sent)} AND NOT (${except})`;
  const values = [companyUuid];
  return [
    ...children.map(([child, column]) => ({
      sql: `DELETE FROM ${child} WHERE ${column} IN (SELECT uuid FROM ${table} WHERE ${condition})`,
      values,
    })),
    { sql: `DELETE FROM ${table} WHERE ${condition}`, values },
  ];
}

function deleteList({ table, except = 'FALSE', children }: CleanedList, companyUuid: string): Statement[] {
  return [
    { sql: `DELETE FROM ${table} WHERE companyUuid = ? AND (${except}) IS NOT TRUE`, values: [companyUuid] },
    ...(children
      ? [{ sql: `DELETE FROM ${children[0]} WHERE ${children[1]} NOT IN (SELECT uuid FROM ${table})` }]
      : []),
  ];
}
