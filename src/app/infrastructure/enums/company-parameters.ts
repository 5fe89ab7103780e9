/** Whether the user may enter time sheets for a company. Only `yes` allows it. */
export const UserTimeSheetPermission = {
  no: 2,
  yes: 1,
  false: 0,
} as const;
export type UserTimeSheetPermission = (typeof UserTimeSheetPermission)[keyof typeof UserTimeSheetPermission];

/** The initial "checked" status of new documents, also sent to the back office; `unused`: documents are not checked. */
export const DefaultCheckedStatus = {
  unused: 0,
  yes: 1,
  no: 2,
} as const;
export type DefaultCheckedStatus = (typeof DefaultCheckedStatus)[keyof typeof DefaultCheckedStatus];

/** Whether time sheets show rates and allow changes; `exceptPayRoll`: not for employees on the payroll. */
export const TimeSheetCanAmendRateValue = {
  exceptPayRoll: 0,
  yes: 1,
  no: 2,
} as const;
export type TimeSheetCanAmendRateValue = (typeof TimeSheetCanAmendRateValue)[keyof typeof TimeSheetCanAmendRateValue];

/** Which documents show budget warnings. */
export const BudgetWarningsValue = {
  all: 0,
  exceptTimeSheet: 1,
  none: 2,
} as const;
export type BudgetWarningsValue = (typeof BudgetWarningsValue)[keyof typeof BudgetWarningsValue];

/** What a margin is a percentage of. */
export const MarginPercentCalculationBasis = {
  revenue: 0,
  cost: 1,
} as const;
export type MarginPercentCalculationBasis =
  (typeof MarginPercentCalculationBasis)[keyof typeof MarginPercentCalculationBasis];

/** The user's access to the register of scanned documents. */
export const ScanningAccessValue = {
  disabled: 0,
  enabled: 1,
  viewOnly: 2,
} as const;
export type ScanningAccessValue = (typeof ScanningAccessValue)[keyof typeof ScanningAccessValue];
