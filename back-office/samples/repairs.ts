import type { CompanyTables } from './company-tables.ts';
import { construction } from './construction.ts';

/** The group's repairs team, which mends what the contractor has built. */
export const repairs: CompanyTables = {
  ...construction,
  employees: `
    LOKAFOR   | Lucy Okafor    | L | LABOUR  | 32.00 | weekly
    EFAIRBURN | Ellie Fairburn | L | JOINERS | 16.40 | weekly
    IMORRISON | Iain Morrison  | L | JOINERS | 29.10 | weekly
    SBIRKS    | Shaun Birks    | L | LABOUR  | 19.50 | self-employed`,
};
