/** The status of an order in the back office. */
export const OrderStatus = {
  print: 1,
  waitingDelivery: 2,
  waitingInvoice: 3,
  complete: 4,
} as const;
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus];

/** The cost type of a document line. */
export const LineMode = {
  notAssigned: 0,
  labour: 1,
  materials: 2,
  plantHire: 3,
  sundry: 4,
  subContract: 5,
} as const;
export type LineMode = (typeof LineMode)[keyof typeof LineMode];

/** The hire period of a plant line. The values do not follow the length of the period. */
export const PurchaseOrderPlantDuration = {
  notDuration: 0,
  days: 1,
  sevenDayWeek: 2,
  thirtyDayMonth: 3,
  fiveDayWeek: 4,
  workDays: 5,
} as const;
export type PurchaseOrderPlantDuration = (typeof PurchaseOrderPlantDuration)[keyof typeof PurchaseOrderPlantDuration];

export const plantDurationDescriptions: Record<PurchaseOrderPlantDuration, string> = {
  [PurchaseOrderPlantDuration.notDuration]: '(none)',
  [PurchaseOrderPlantDuration.days]: 'Days',
  [PurchaseOrderPlantDuration.sevenDayWeek]: '7 Day Week',
  [PurchaseOrderPlantDuration.thirtyDayMonth]: '30 Day Month',
  [PurchaseOrderPlantDuration.fiveDayWeek]: '5 Day Week',
  [PurchaseOrderPlantDuration.workDays]: 'Work Days',
};

/** How a contract is priced. */
export const ContractType = {
  quoted: 1,
  dayWork: 2,
  minorWork: 3,
} as const;
export type ContractType = (typeof ContractType)[keyof typeof ContractType];

/** The status of a project in the back office. A contract with status `quote` is a quotation. */
export const ContractProjectStatus = {
  declined: 1,
  quote: 2,
  /** The work is in progress. */
  won: 3,
  complete: 4,
} as const;
export type ContractProjectStatus = (typeof ContractProjectStatus)[keyof typeof ContractProjectStatus];
