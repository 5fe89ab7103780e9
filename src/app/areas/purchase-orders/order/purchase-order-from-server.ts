import { code, number, text, understand } from '../../../infrastructure/database/table';
import {
  type ContractType,
  type LineMode,
  type OrderStatus,
  PurchaseOrderPlantDuration,
} from '../../../infrastructure/enums/orders';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { readFigure } from '../../../infrastructure/utils/money';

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
export function readOrder({ details, ...header }: PurchaseOrderFromServer): PurchaseOrderFromServer {
  return {
    ...understand(header, { id: number, poNumber: text, rowVersion: number }),
    contractType: contractTypeIn(header),
    details: details.map(readLine),
  };
}

function readLine(line: PurchaseOrderDetailLineFromServer): PurchaseOrderDetailLineFromServer {
  const read = (name: string, figure: unknown) => readOrThrow(figure, name, line);
  return {
    ...understand(line, {
      contractNumber: text,
      voNumber: number,
      itemRef: text,
      plantHireQuantity: number,
      itemPlantDuration: code(PurchaseOrderPlantDuration),
      itemPurchaseVatCode: number,
      rowVersion: number,
    }),
    contractType: contractTypeIn(line),
    quantityOrdered: read('quantity', line.quantityOrdered),
    itemCostRate: read('price', line.itemCostRate),
    itemDiscountPercentage: read('discount', line.itemDiscountPercentage ?? 0),
    itemDiscountTotal: read('discount', line.itemDiscountTotal ?? 0),
    itemVatTotal: read('VAT amount', line.itemVatTotal ?? 0),
  };
}

/** Null if the back office doesn't name a type. The number alone then identifies the contract. */
function contractTypeIn({ contractType }: { contractType?: ContractType | null }): ContractType | null {
  return (Number(contractType) || null) as ContractType | null;
}

/** An unreadable price must not become 0, or the goods would be free once the order is sent back. */
function readOrThrow(value: unknown, name: string, line: PurchaseOrderDetailLineFromServer): number {
  const figure = readFigure(value);
  if (!Number.isNaN(figure)) return figure;
  throw new UserFacingError(
    'Unable to Read Purchase Order',
    `Brimley sent no valid ${name} for "${line.description ?? line.itemRef}"`,
  );
}
