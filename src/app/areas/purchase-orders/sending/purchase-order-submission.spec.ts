import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { Photo } from '../../../services/document/photo';
import { createRequestPhotos } from '../../../services/document/request-photo';
import { ContractVariationItemReference } from '../../../services/reference/contract';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { createPurchaseOrderSubmission, type SubmissionFacts } from './purchase-order-submission';

const facts: SubmissionFacts = {
  company: a(Company, { defaultPurchaseOrderCheckedStatus: 2 }),
  staffReference: 'user',
  serverSupportsApprovals: true,
  supplierEmailAddress: 'sales@supplier.example',
  itemReferencesOf: () => [
    a(ContractVariationItemReference, { itemReference: 'SAND', description: 'Sand', costRate: 52 }),
  ],
};
const submit = (order: Partial<PurchaseOrder>, more: Partial<SubmissionFacts> = {}) =>
  createPurchaseOrderSubmission(a(PurchaseOrder, order), { ...facts, ...more });
const submitLine = (change: Partial<PurchaseOrderLine>) =>
  submit({ allLines: [a(PurchaseOrderLine, change)] }).details[0]!;

it.each([
  { it: 'above the limit', order: { _isOverLimit: true, checkedStatus: true }, documentChecked: 2 },
  { it: 'checked', order: { checkedStatus: true }, documentChecked: 1 },
  { it: 'not checked', order: {}, documentChecked: 2 },
  { it: 'of a company without checks', order: { checkedStatus: true }, company: new Company(), documentChecked: 0 },
])('sends status $documentChecked of an order that is $it', ({ order, company = facts.company, documentChecked }) => {
  expect(submit(order, { company }).documentChecked).toBe(documentChecked);
});

it('sends deleted lines that the back office knows, if its version supports that', () => {
  const allLines = [{}, { isDeleted: true }, { isDeleted: true, serverId: '7' }].map(line =>
    a(PurchaseOrderLine, line),
  );
  const idsFor = (serverSupportsApprovals: boolean) =>
    submit({ allLines }, { serverSupportsApprovals }).details.map(({ id }) => id);
  expect([idsFor(true), idsFor(false)]).toEqual([[null, 7], [null]]);
});

it('keeps the contract of a line that the back office knows, and gives a new line that of its order', () => {
  const elsewhere = { contractId: 'b', contractNumber: '1050', contractType: 2, variationNumber: 3 } as const;
  const own = { contractId: 'a', contractNumber: '1042', contractType: 1, variationNumber: 0 } as const;
  const allLines = [a(PurchaseOrderLine, { ...elsewhere, serverId: '7' }), a(PurchaseOrderLine)];
  expect(submit({ ...own, allLines }).details).toMatchObject([
    { ...elsewhere, voNumber: 3 },
    { ...own, voNumber: 0 },
  ]);
});

it('fills in missing values from the cost item or the supplier', () => {
  const estimate = { originalUnitPrice: 52, originalOrderedQuantity: undefined };
  expect(submitLine({ itemReference: 'SAND' })).toMatchObject({ description: 'Sand', ...estimate });
  expect(submitLine({ itemReference: 'SAND', description: 'Sharp' })).toMatchObject({ description: 'Sharp' });
  expect(submitLine({})).toMatchObject({ description: '(none)', originalUnitPrice: undefined });
  expect(submit({ _emailRequested: true }).emailAddresses).toBe('sales@supplier.example');
  expect(submit({}).emailAddresses).toBe('');
});

it('sends dates as local days, prices with at least two decimals, and a row version of 0 as null', () => {
  expect(submitLine({ dueDate: '2026-06-30T23:00:00.000Z' }).dueDate).toBe('2026-07-01');
  expect(submitLine({ dueDate: '2026-01-30T09:00:00.000Z' }).dueDate).toBe('2026-01-30T09:00:00.000Z');
  expect(submitLine({ price: 12.5, discountPercent: 12.5 })).toMatchObject({
    price: '12.50',
    discountAsPercentage: 12.5,
  });
  expect(submitLine({ price: 0.385 }).price).toBe('0.385'); // as the back office sent it
  expect(submit({ orderDate: '2026-06-30T23:00:00.000Z', rowVersion: 0 })).toMatchObject({
    documentDate: '2026-07-01',
    rowVersion: null,
  });
});

it('names the photos of a document after it', () => {
  const photos = [1, 2, 3].map(i => a(Photo, { imageData: `data:image/jpeg;base64,/9j/${i}` }));
  const document = { staffReference: 'user', photoType: 2 as const, documentNumber: '77', documentPosition: 0 };
  const named = createRequestPhotos(photos, document).map(entry => [entry.targetFileName, entry.photo.imageData]);
  expect(named).toEqual([
    ['77', '/9j/1'],
    ['77_2', '/9j/2'],
    ['77_3', '/9j/3'],
  ]);
});
