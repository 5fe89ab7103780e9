/** The date patterns a user can choose from; the pattern itself is what the settings store. */
export const DateDisplayFormat = {
  default: 'dd/MM/yyyy',
  withDayName: 'EEE, dd MMM yyyy',
  dashes: 'dd-MM-yyyy',
  withDayNameUS: 'EEE MMM dd, yyyy',
  unambiguous: 'dd MMM yyyy',
  usa: 'MM/dd/yyyy',
  usaDashes: 'MM-dd-yyyy',
  iso: 'yyyyMMdd',
  isoDashes: 'yyyy-MM-dd',
  isoSlashes: 'yyyy/MM/dd',
} as const;
export type DateDisplayFormat = (typeof DateDisplayFormat)[keyof typeof DateDisplayFormat];
