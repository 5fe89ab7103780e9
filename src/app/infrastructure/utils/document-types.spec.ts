import { DocumentTypes, TransactionTypes } from './document-types';

it.each([
  ['p/order', 1],
  ['Time Sheet', 3],
  ['INVOICE', 4],
  ['RETURN NOTE', null],
  ['', null],
  [undefined, null],
])('resolves the document type "%s"', (type, source) => {
  expect(DocumentTypes.resolve(type)).toBe(source);
});

it('describes known types, and has a text for unknown ones', () => {
  expect([DocumentTypes.getDescription(8), DocumentTypes.getDescription(null)]).toEqual([
    'Delivery Note',
    '(unknown type)',
  ]);
  expect(TransactionTypes.getDescription('P/ORDER')).toBe('Purchase Order');
  expect(TransactionTypes.getDescription('p/order')).toBe('(unknown type)');
  expect(TransactionTypes.getShortDescription('CERTIFICATE')).toBe('Cert. ');
});
