/** Whether the user may enter time sheets for a company. Only `yes` allows it. */
export const UserTimeSheetPermission = {
  no: 2,
  yes: 1,
  false: 0,
} as const;
export type UserTimeSheetPermission = (typeof UserTimeSheetPermission)[keyof typeof UserTimeSheetPermission];

/** How new documents of a kind start, and what a submission says of them; `unused`: the company does not check them. */
export const DefaultCheckedStatus = {
  unused: 0,
  yes: 1,
  no: 2,
} as const;
export type DefaultCheckedStatus = (typeof DefaultCheckedStatus)[keyof typeof DefaultCheckedStatus];

/** Whether time sheets show rates and let them be changed; `exceptPayRoll`: not those of employees on the payroll. */
export const TimeSheetCanAmendRateValue = {
  exceptPayRoll: 0,
  yes: 1,
  no: 2,
} as const;
export type TimeSheetCanAmendRateValue = (typeof TimeSheetCanAmendRateValue)[keyof typeof TimeSheetCanAmendRateValue];

/** Which documents warn of a budget. */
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
