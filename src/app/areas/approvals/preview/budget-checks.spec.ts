import { a } from '../../../../testing/records';
import { ApprovalErrorMode } from '../../../infrastructure/enums/approvals';
import { ApprovalDocumentLine } from '../document/approval-document-line';
import { breaksBudget, explainBudget } from './budget-checks';

const { rate, cost, qty } = ApprovalErrorMode;

it.each<[string, ApprovalErrorMode, Partial<ApprovalDocumentLine>, boolean]>([
  ['as much as budgeted', qty, { hoursOrQuantity: 2, expectedQty: 10, qtyInvoicedOrOrderedToDate: 10 }, false],
  ['one unit more', qty, { hoursOrQuantity: 2, expectedQty: 10, qtyInvoicedOrOrderedToDate: 11 }, true],
  ['no budget', qty, { hoursOrQuantity: 2, qtyInvoicedOrOrderedToDate: 11 }, false],
  ['nothing on this line', qty, { expectedQty: 10, qtyInvoicedOrOrderedToDate: 11 }, false],
  ['more than budgeted', cost, { itemCostTotal: 5, expectedPrice: 99.99, costInvoicedOrOrderedToDate: 100 }, true],
  ['no cost of its own', cost, { expectedPrice: 99.99, costInvoicedOrOrderedToDate: 100 }, false],
  ['a dearer rate', rate, { itemCostRate: 27.5, expectedRate: 27.4 }, true],
  ['the budgeted rate', rate, { itemCostRate: 27.4, expectedRate: 27.4 }, false],
  ['no budgeted rate', rate, { itemCostRate: 27.4 }, false],
])('checks a line with %s against its budget (check %i)', (_, mode, fields, isMarked) => {
  expect(breaksBudget(a(ApprovalDocumentLine, fields), mode)).toBe(isMarked);
});

it.each([
  {
    ...{
      type: 'P/ORDER',
      mode: cost,
      order: '815',
      expected: 'Amount Budgeted',
      total: 'Previous orders plus this one',
    },
    why: 'Approving this order would mean the total Cost ordered exceeds the original Budgeted Cost.',
  },
  {
    ...{ type: 'W/ORDER', mode: rate, order: '0', expected: 'Amount Budgeted', total: 'Previous orders plus this one' },
    why: 'The Rate on this order exceeds the Budgeted Rate.',
  },
  {
    ...{
      type: 'INVOICE',
      mode: cost,
      order: '0',
      expected: 'Amount Budgeted',
      total: 'Previous Invoices plus this one',
    },
    why: 'Approving this Invoice would mean the total Cost processed exceeds the budgeted Cost.',
  },
  {
    ...{ type: 'TIME SHEET', mode: qty, order: '815', expected: 'Amount Ordered' },
    total: 'Previous Time Sheets plus this one',
    why: 'Approving this Time Sheet would mean the total Quantity processed exceeds the ordered Quantity.',
  },
  {
    ...{ type: 'CERTIFICATE', mode: rate, order: '', expected: 'Amount Ordered' },
    total: 'Previous Certificates plus this one',
    why: 'The Rate on this Certificate exceeds the ordered Rate.',
  },
  { type: 'CREDIT NOTE', mode: cost, order: '0', expected: undefined, total: undefined, why: undefined },
])('explains check $mode of $type', ({ type, mode, order, expected, total, why }) => {
  const line = a(ApprovalDocumentLine, { purchaseOrderNumber: order, itemCostTotal: 1234.5, hoursOrQuantity: 12 });
  const { thisValue, expectedDetail, totalDetail, exception } = explainBudget(line, mode, type);
  expect([expectedDetail, totalDetail, exception]).toEqual([expected, total, why]);
  expect(thisValue).toBe({ [rate]: 0, [cost]: 1234.5, [qty]: 12 }[mode]);
});
