import type { CompanyTables } from './company-tables.ts';
import { construction } from './construction.ts';

/** The group's repairs team: small jobs, for the same customers. */
export const repairs: CompanyTables = {
  ...construction,
  jobs: `
    801 | minorWork | Horton St 3-17 | won | -12 | 9  | LOKAFOR | 0.2 | finishes general
    802 | minorWork | Savile Green   | won | -5  | 20 | LOKAFOR | 0.1 | general`,
  extras: `
    801 | minorWork | 1 | Make the stairs safe | 1 | 0.1 | finishes`,
  employees: `
    LOKAFOR   | Lucy Okafor    | L | LABOUR  | 32.00 | weekly
    EFAIRBURN | Ellie Fairburn | L | JOINERS | 16.40 | weekly
    IMORRISON | Iain Morrison  | L | JOINERS | 29.10 | weekly
    SBIRKS    | Shaun Birks    | L | LABOUR  | 19.50 | self-employed`,
};
