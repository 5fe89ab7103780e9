import { TabsMode } from '../../infrastructure/enums/documents';
import { TableName } from '../../infrastructure/enums/table-name';
import type { MarloCompanyService } from '../account/marlo-company.service';
import type { MarloIdentityService } from '../account/marlo-identity.service';

/** How the outbox names and counts documents of one kind. How it lists and sends them is up to their `DocumentKind`. */
export interface DocumentFamily {
  readonly mode: TabsMode;
  readonly name: string;
  readonly plural: string;
  /** The same picture as in the home menu. */
  readonly picture: string;
  /** The name in messages about sending, if it is different. */
  readonly sentAs?: string;
  readonly deleteTitle: string;
  /** Once they are sent, their quantities count towards an order's totals. */
  readonly countsQuantities?: boolean;
  readonly table: TableName;
  readonly isWaiting: string;
  /** Whether the user has access to such documents in the current company. */
  readonly isAvailable: (user: MarloIdentityService, server: MarloCompanyService) => boolean;
}

export const deliveries: DocumentFamily = {
  mode: TabsMode.deliveries,
  name: 'Delivery',
  plural: 'Deliveries',
  picture: 'delivery.png',
  deleteTitle: 'Delete Delivery',
  countsQuantities: true,
  table: TableName.delivery,
  isWaiting: 'isInOutbox = 1 AND isOffHirePlant = 0',
  isAvailable: () => true,
};

export const plantOffHires: DocumentFamily = {
  mode: TabsMode.plantOffHires,
  name: 'Plant Off-Hire',
  plural: 'Plant Off-Hires',
  picture: 'plant.png',
  sentAs: 'Delivery',
  deleteTitle: 'Delete Plant Off-Hire',
  countsQuantities: true,
  table: TableName.plantOnHireOutbox,
  isWaiting: 'hasBeenSent = 0',
  isAvailable: (_, server) => server.serverSupports('plantHire'),
};

export const timeSheets: DocumentFamily = {
  mode: TabsMode.timeSheets,
  name: 'Time Sheet',
  plural: 'Time Sheets',
  picture: 'time.png',
  deleteTitle: 'Delete Time Sheet?',
  table: TableName.timeSheet,
  isWaiting: 'hasBeenSent = 0',
  isAvailable: user => user.mayUse('timeSheets'),
};

export const purchaseOrders: DocumentFamily = {
  mode: TabsMode.purchaseOrders,
  name: 'Purchase Order',
  plural: 'Purchase Orders',
  picture: 'purchase-order.png',
  deleteTitle: 'Delete Purchase Order?',
  table: TableName.purchaseOrderNew,
  isWaiting: 'hasBeenSent = 0',
  isAvailable: user => user.mayUse('purchaseOrders'),
};

export const documentFamilies: readonly DocumentFamily[] = [deliveries, plantOffHires, timeSheets, purchaseOrders];
