import { code, number, text, understand } from '../../../infrastructure/database/table';
import {
  ContractType,
  type LineMode,
  type OrderStatus,
  PurchaseOrderPlantDuration,
} from '../../../infrastructure/enums/orders';

export interface PurchaseOrderFromServer {
  id: number;
  poNumber: string;
  poDate: string;
  headerDueDate: string | null;
  internalRef: string | null;
  supplierRef: string | null;
  supplierName: string | null;
  transactionType: string;
  siteReference: string | null;
  siteAddress: string | null;
  siteAddress1: string | null;
  siteAddress2: string | null;
  siteTown: string | null;
  siteCounty: string | null;
  sitePostcode: string | null;
  emailAddress: string | null;
  documentChecked: boolean | number | null;
  note: string | null;
  rowVersion: number;
  contractType: ContractType | null;
  orderStatus: OrderStatus;
  details: PurchaseOrderDetailLineFromServer[];
}

export interface PurchaseOrderDetailLineFromServer {
  id: number | string;
  lineId: number | string;
  itemDueDate: string | null;
  contractNumber: string;
  voNumber: number;
  itemRef: string;
  description: string | null;
  units: string | null;
  quantityOrdered: number;
  quantityDeliveredPreviously: number;
  quantityDeliveredThis: number;
  itemLineMode: LineMode;
  itemPlantDuration: PurchaseOrderPlantDuration | null;
  plantHireQuantity: number | null;
  itemCostRate: number;
  itemDiscountPercentage: number;
  itemDiscountTotal: number;
  itemPurchaseVatCode: number | null;
  itemLineType: string | null;
  itemVatTotal: number;
  text: string | null;
  rowVersion: number;
  contractType: ContractType | null;
}

/** Converts the fields that the app works with to their declared types: numbers may arrive as text. */
export function readOrder(order: PurchaseOrderFromServer): PurchaseOrderFromServer {
  const { details, ...header } = order;
  return {
    ...understand(header, { id: number, poNumber: text, rowVersion: number, contractType: code(ContractType) }),
    details: details.map(detail =>
      understand(detail, {
        contractNumber: text,
        contractType: code(ContractType),
        voNumber: number,
        itemRef: text,
        quantityOrdered: number,
        plantHireQuantity: number,
        itemPlantDuration: code(PurchaseOrderPlantDuration),
        itemCostRate: number,
        itemDiscountPercentage: number,
        itemDiscountTotal: number,
        itemPurchaseVatCode: number,
        itemVatTotal: number,
        rowVersion: number,
      }),
    ),
  };
}
