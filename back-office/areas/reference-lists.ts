import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { number } from '../body.ts';
import type { Books } from '../books.ts';
import { type Area, message } from '../message.ts';

export interface Supplier {
  id: number;
  name: string;
  emailAddress: string;
  postCode: string;
  accountReference: string;
  defaultVatCode: number | null;
  /** The customer accounts for the VAT instead of the supplier. */
  reverseChargeVat: boolean;
}

export interface Customer extends Supplier {
  addressLine1: string;
  addressLine2: string;
  town: string;
  county: string;
  telephone: string;
  contactName: string;
}

export interface Site {
  id: number;
  siteRef: string;
  address1: string;
  address2: string;
  addressTown: string;
  addressCounty: string;
  postCode: string;
  accountReference: string;
}

export interface Employee {
  staffReference: string;
  name: string;
  defaultLineType: string;
  defaultItemReference: string;
  defaultPayCode: number | null;
  defaultCostRate: number;
  accountOnHold: boolean;
  paymentsAndDeductions: PayCode[];
}

export interface PayCode {
  PayCode: number;
  Description: string;
  Quantity: number;
  Rate: number;
  Deduction: boolean;
  TaxFlag: boolean;
  NICFlag: boolean;
}

export interface UnitOfMeasure {
  id: number;
  description: string;
  reference: string;
}

export interface VatRate {
  vatCode: number;
  vatCodeText: string;
  vatRatePercentage: number;
  /** Above 0 for the codes of reverse-charge VAT. */
  vatRelated: number | null;
}

const list = (key: string, recordsIn: (books: Books) => object[]) =>
  message({ companyId: number }, ({ body, device, office }) => ({
    [key]: recordsIn(office.booksFor(device.user, body.companyId)),
  }));

export const referenceListsArea: Area = {
  [Endpoint.getSuppliers]: list('suppliers', books => books.suppliers),
  [Endpoint.getCustomers]: list('customers', books => books.customers),
  [Endpoint.getClientSites]: list('sites', books => books.sites),
  [Endpoint.getEmployees]: list('Employees', books => books.employees),
  [Endpoint.getUnitsOfMeasure]: list('unitsOfMeasure', books => books.unitsOfMeasure),
  [Endpoint.getVatCodes]: list('vatRates', books => books.vatRates),
};
