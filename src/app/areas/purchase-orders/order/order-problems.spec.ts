import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { Supplier } from '../../../services/reference/supplier';
import { findOrderProblems, type ProblemFacts } from './order-problems';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';

const complete = {
  ...{ contractId: 'contract', variationNumber: 0, supplierId: '7', purchaseOrderNumber: '12' },
  allLines: [a(PurchaseOrderLine)],
};
const withLine = (line: Partial<PurchaseOrderLine>) => ({
  allLines: [a(PurchaseOrderLine), a(PurchaseOrderLine, line)],
});
const supplierWith = (emailAddress: string) => ({ supplier: a(Supplier, { emailAddress }) });
const byMail = { _emailRequested: true };
const warned = { warnIfExceedEstimatedPrice: true, warnIfExceedEstimatedQuantity: true };
const checked = { checkingPurchaseOrdersAllowed: true, defaultPurchaseOrderCheckedStatus: 2 } as const;

it.each<
  [
    blocks: 'saving' | 'sending' | 'nothing',
    field: string,
    Partial<PurchaseOrder>,
    Partial<Company>?,
    Partial<ProblemFacts>?,
  ]
>([
  ['saving', 'Lines', { allLines: [a(PurchaseOrderLine, { isDeleted: true })] }],
  ['saving', 'Cost Items', withLine({ _needsAttention: true })],
  ['saving', 'Due Date', { dueDate: '' }],
  ['saving', 'Dates', { orderDate: '2026-07-02T00:00:00', dueDate: '2026-07-01' }],
  ['saving', 'Email Address', byMail, {}, { supplier: null }],
  ['saving', 'Email Address', byMail, {}, supplierWith(' ')],
  ['saving', 'Internal Reference', {}, { internalRefRequired: true }],
  ['saving', 'Contract', { contractId: '' }],
  ['saving', 'Variation', { variationNumber: null }],
  ['saving', 'Supplier', { supplierId: '' }],
  ['sending', 'P/O Number', { purchaseOrderNumber: ' ' }],
  ['sending', 'Checked Status', byMail, checked],
  ['sending', 'Cost', withLine({ _costExceedsEstimate: true }), warned],
  ['sending', 'Quantity', withLine({ _qtyExceedsEstimate: true }), warned],
  ['nothing', 'Cost', withLine({ _costExceedsEstimate: true }), { ...warned, actualCostsMayExceedEstimate: true }],
  ['nothing', 'Quantity', withLine({ _qtyExceedsEstimate: true }), warned, { approvalsAvailable: true }],
  ['nothing', 'Limit', { _isOverLimit: true }],
])('blocks %s: %s', (blocks, field, order, company, facts) => {
  const problems = findOrderProblems(a(PurchaseOrder, { ...complete, ...order }), {
    company: a(Company, company),
    approvalsAvailable: false,
    ...facts,
  });
  expect(problems.map(problem => [problem.blocks ?? 'nothing', problem.field])).toEqual([[blocks, field]]);
});

it.each<[string, Partial<PurchaseOrder>, Partial<ProblemFacts>?]>([
  ['due on the day it was ordered', { orderDate: '2026-07-01T13:30:00.000Z', dueDate: '2026-06-30T23:00:00.000Z' }],
  ["with its supplier's e-mail address", byMail, supplierWith('a@b.uk')],
  ['with an e-mail address of its own', { ...byMail, emailAddress: 'a@b.uk' }, { supplier: null }],
  ['recalled, with a supplier that is not on the device', { supplierId: '', supplierAccountReference: 'CALDERAG' }],
  ['above an estimate that the company does not check', withLine({ _costExceedsEstimate: true })],
])('finds no problem in an order %s', (_, order, facts) => {
  const all = { company: new Company(), approvalsAvailable: false, ...facts };
  expect(findOrderProblems(a(PurchaseOrder, { ...complete, ...order }), all)).toEqual([]);
});
