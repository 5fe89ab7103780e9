import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { LineMode, PurchaseOrderPlantDuration } from '../../src/app/infrastructure/enums/orders.ts';
import { number } from '../body.ts';
import { type Area, message } from '../message.ts';

/** A delivery of plant that is at least partly still on hire. */
export interface PlantOnHire {
  id: number;
  poNumber: string;
  postedDate: string;
  deliveryNumber: string;
  deliveryDate: string;
  internalRef: string;
  supplierRef: string;
  supplierName: string;
  transactionType: string;
  siteReference: string;
  queryFlag: boolean;
  purchaseDeliveryRowVersion: number;
  deliveryNote?: { note: string; queryFlag: boolean };
  details: PlantOnHireLine[];
}

export interface PlantOnHireLine {
  id: number;
  poId: number;
  poLineId: number;
  contractNumber: string;
  voNumber: number;
  itemRef: string;
  description: string;
  units: string;
  quantityOrdered: number;
  quantityDeliveredPreviously: number;
  quantityDeliveredThis: number;
  itemLineMode: LineMode;
  itemPlantDuration: PurchaseOrderPlantDuration;
  plantHireQuantity: number;
  itemHireStartDate: string;
  itemHireStartReference: string;
  /** The quantity that is still on hire. */
  itemHireStartQuantity: number;
  itemHireEndQuantity: number;
  itemHireEndReference: string;
  itemHireEndDate: string;
  purchaseDeliveryDetailRowVersion: number;
}

/** Stands for a missing date. */
export const noDate = '0001-01-01T00:00:00';

export const plantOnHireArea: Area = {
  [Endpoint.getOnHirePlant]: message({ companyId: number }, ({ body, device, office }) => ({
    deliveriesOnHire: office.booksFor(device.user, body.companyId).plantOnHire,
  })),
};
