import { type Figure, readComparison } from './figure.ts';

export const storingDownload: Figure = {
  what: 'storing a downloaded list of 10,000 records, compared with inserting the same rows in one transaction',
  atMost: 1.3,
  unit: '×',
  measure: page => readComparison(page, 'storing'),
};
