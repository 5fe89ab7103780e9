import type { Contract } from './areas/contracts.ts';
import type { Customer, Employee, Site, Supplier, UnitOfMeasure, VatRate } from './areas/reference-lists.ts';
import { readBooks } from './samples/company-tables.ts';
import { construction } from './samples/construction.ts';
import { joinery } from './samples/joinery.ts';
import { unitsOfMeasure, vatRates } from './samples/units-and-rates.ts';

/** What the back office keeps for one company. */
export interface Books {
  suppliers: Supplier[];
  customers: Customer[];
  sites: Site[];
  employees: Employee[];
  unitsOfMeasure: UnitOfMeasure[];
  vatRates: VatRate[];
  contracts: Contract[];
}

/** The part of the sample books that differs from company to company. */
export type OwnBooks = Omit<Books, 'unitsOfMeasure' | 'vatRates'>;

export function sampleBooks(companyId: number): Books {
  const own = readBooks(companyId === 1 ? construction : joinery);
  return { ...own, unitsOfMeasure: unitsOfMeasure(), vatRates: vatRates() };
}
