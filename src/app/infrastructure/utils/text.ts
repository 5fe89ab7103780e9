type Plain = string | number | boolean | null | undefined;

/** Also true for white space; never for a number or boolean. */
export function stringIsNullOrEmpty(input: Plain): input is '' | null | undefined {
  return String(input ?? '').trim() === '';
}

export function ciContains(a: string | null | undefined, b: string | null | undefined): boolean {
  return !!a && !!b && a.toLocaleLowerCase().includes(b.toLocaleLowerCase());
}

const ignoringCaseAndAccents = new Intl.Collator(undefined, { sensitivity: 'base' });

/** Compares strings without regard to case and accents, and other values strictly. */
export function ciEquals(a: unknown, b: unknown): boolean {
  return typeof a === 'string' && typeof b === 'string' ? ignoringCaseAndAccents.compare(a, b) === 0 : a === b;
}

/** Like `ciEquals`, but treats null and undefined as "". */
export function stringEqualsIgnoreCase(x: string | null | undefined, y: string | null | undefined): boolean {
  return ciEquals(x ?? '', y ?? '');
}

const mailboxPart = "[\\w!#$%&'*+/=?^`{|}~-]+";
const emailAddress = new RegExp(
  `^${mailboxPart}(\\.${mailboxPart})*@([a-z\\d]([a-z\\d-]*[a-z\\d])?\\.)+[a-z\\d-]{2,}$`,
  'i',
);

export function emailAddressIsValid(input: string | null | undefined): boolean {
  return emailAddress.test(input ?? '');
}
