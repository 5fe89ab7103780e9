import type { Customer, Employee, PayCode, Site, Supplier } from '../areas/reference-lists.ts';
import type { OwnBooks } from '../books.ts';
import { roundToPence } from '../money.ts';
import { approvalsFor } from './approvals.ts';
import { enquiriesFor } from './contract-enquiries.ts';
import { contractsFor, costItemsOf, extrasOf, jobsOf, taskListsOf } from './jobs.ts';
import { opportunitiesFor, taskListOwnerOf } from './opportunities.ts';
import { ordersFor } from './orders.ts';
import { plantOnHireFor } from './plant-on-hire.ts';
import { addressOf, numberOrNone, rowsOf } from './rows.ts';
import { taskListsFor } from './task-lists.ts';

/** A company's sample data, as tables that `rowsOf` reads. */
export interface CompanyTables {
  /**
   * reference | name | e-mail | post code | VAT code | reverse charge. Mail to an address in ".invalid" never arrives.
   */
  suppliers: string;
  /** The columns of suppliers, then telephone | contact | address */
  customers: string;
  /** site | customer | post code | address */
  sites: string;
  /** reference | name | line type | item | hourly rate | terms. The self-employed have no pay codes. */
  employees: string;
  /**
   * number | description | deduction | taxed | insured | rate. A rate such as "x1.5" is a multiple of the employee's
   * own.
   */
  payCodes: string;
  /** trade | item | line type | description | unit | rate | VAT code | quantity | hire | period */
  costItems: string;
  /** number | type | site | status | start | end | manager | size | trades */
  jobs: string;
  /** number of the job | its type | variation | title | status | size | trades */
  extras: string;
  /** task list | number of the job that it belongs to | its type */
  taskLists: string;
  /** reference | kind | title | start and end in per cent of the job | text. Each task list begins with these. */
  programme: string;
  /** number | supplier | job | order date | due date | reference | unchecked | invoiced. Dates are days from today. */
  orders: string;
  /** order | job | item | quantity | delivered */
  orderLines: string;
  /** delivery | order | delivery date, in days from today | reference | note | query */
  plantOnHire: string;
  /** delivery | item | quantity | start of hire, in days from today | reference */
  plantOnHireLines: string;
  /**
   * type | number | submitted by | date, in days from today | reason | approvers with their decisions. Orders refer to
   * the table above; other documents go on with account | job | reference.
   */
  approvals: string;
  /**
   * number | description | line type | quantity | unit | rate | expected quantity | its rate | so far | order |
   * retention
   */
  approvalLines: string;
  /**
   * number | name | customer, or the name of a new one | site | stage | status | assigned to | costs | margin |
   * return date | decision date | closing date | method | notes | "excluded", "copy of 814", "tasks 8301",
   * "complete WON" or "quote q 1064 1042" (type, quotation and contract), separated by commas. Dates are days from
   * today.
   */
  opportunities: string;
}

export function readBooks(tables: CompanyTables): OwnBooks {
  const customers = customersOf(tables.customers);
  const sites = sitesOf(tables.sites);
  const contracts = contractsFor(jobsOf(tables.jobs), {
    costItems: costItemsOf(tables.costItems),
    extras: extrasOf(tables.extras),
    taskLists: taskListsOf(tables.taskLists),
    customers,
    sites,
  });
  const suppliers = suppliersOf(tables.suppliers);
  const purchaseOrders = ordersFor(tables.orders, tables.orderLines, contracts);
  const employees = employeesOf(tables);
  const opportunities = opportunitiesFor(tables.opportunities, customers, sites);
  return {
    suppliers,
    customers,
    sites,
    employees,
    contracts,
    contractEnquiries: enquiriesFor(contracts),
    purchaseOrders,
    opportunities,
    approvals: approvalsFor(tables, { suppliers, employees, contracts, purchaseOrders }),
    taskLists: taskListsFor(tables.programme, [
      ...contracts.map(contract => ({ ...contract, name: `${contract.contractNumber} ${contract.siteReference}` })),
      ...opportunities.map(taskListOwnerOf),
    ]),
    plantOnHire: plantOnHireFor(tables.plantOnHire, tables.plantOnHireLines, purchaseOrders, suppliers),
  };
}

const accountColumns = {
  accountReference: String,
  name: String,
  emailAddress: String,
  postCode: String,
  defaultVatCode: numberOrNone,
  reverseChargeVat: (cell: string) => cell === 'reverse charge',
};

function suppliersOf(table: string): Supplier[] {
  return rowsOf(accountColumns, table).map((supplier, i) => ({ id: 501 + i, ...supplier }));
}

function customersOf(table: string): Customer[] {
  const columns = { ...accountColumns, telephone: String, contactName: String, address: addressOf };
  return rowsOf(columns, table).map(({ address: { lines, town, county }, ...customer }, i) => ({
    id: 101 + i,
    ...customer,
    addressLine1: lines[0],
    addressLine2: lines[1],
    town,
    county,
  }));
}

function sitesOf(table: string): Site[] {
  const columns = { siteRef: String, accountReference: String, postCode: String, address: addressOf };
  return rowsOf(columns, table).map(({ address: { lines, town, county }, ...site }, i) => ({
    id: 301 + i,
    ...site,
    address1: lines[0],
    address2: lines[1],
    addressTown: town,
    addressCounty: county,
  }));
}

function employeesOf(tables: CompanyTables): Employee[] {
  const isTicked = (cell: string): boolean => cell === 'yes';
  const payCodes = rowsOf(
    { PayCode: Number, Description: String, Deduction: isTicked, TaxFlag: isTicked, NICFlag: isTicked, rate: String },
    tables.payCodes,
  );
  const payCodesAt = (hourlyRate: number): PayCode[] =>
    payCodes.map(({ rate, ...payCode }) => ({
      ...payCode,
      Quantity: 0,
      Rate: rate.startsWith('x') ? roundToPence(hourlyRate * Number(rate.slice(1))) : Number(rate),
    }));

  const columns = {
    staffReference: String,
    name: String,
    defaultLineType: String,
    defaultItemReference: String,
    defaultCostRate: Number,
    terms: String,
  };
  return rowsOf(columns, tables.employees).map(({ terms, ...employee }) => {
    const paymentsAndDeductions = terms === 'self-employed' ? [] : payCodesAt(employee.defaultCostRate);
    return {
      ...employee,
      defaultPayCode: paymentsAndDeductions[0]?.PayCode ?? null,
      accountOnHold: terms === 'on hold',
      paymentsAndDeductions,
    };
  });
}
