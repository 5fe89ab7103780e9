import { type Html, html, linesAsHtml } from './html';

type Plain = string | number | boolean | null | undefined;

/** Also true for white space; never for a number or boolean. */
export function stringIsNullOrEmpty(input: Plain): input is '' | null | undefined {
  return String(input ?? '').trim() === '';
}

/** Ignores case. An empty search matches everything that is not blank. */
export function stringIncludes(input: Plain, searchString: Plain): boolean {
  if (stringIsNullOrEmpty(input)) return false;
  if (stringIsNullOrEmpty(searchString)) return true;
  return String(input).toUpperCase().includes(String(searchString).trim().toUpperCase());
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

/** Escapes text and replaces each line break with `<br>` tags. */
export function newLineToBrTag(input: string | null | undefined, numberOfBrTags = 1): Html {
  return stringIsNullOrEmpty(input) ? html`` : linesAsHtml(input, numberOfBrTags);
}

/** Replaces only `<br>` in exactly this form, which the back office uses. */
export function brTagToNewLine(input: string | null | undefined): string {
  return stringIsNullOrEmpty(input) ? '' : input.replaceAll('<br>', '\r\n');
}

export function replaceWindowsNewLine(input: string | null | undefined): string {
  return (input ?? '').replace(/\r\n|\r/g, '\n');
}

export function stringStripHtmlTags(input: string | null | undefined): string {
  return stringIsNullOrEmpty(input) ? '' : input.replace(/<[^>]+(>|$)/g, '');
}

const mailboxPart = "[\\w!#$%&'*+/=?^`{|}~-]+";
const emailAddress = new RegExp(
  `^${mailboxPart}(\\.${mailboxPart})*@([a-z\\d]([a-z\\d-]*[a-z\\d])?\\.)+[a-z\\d-]{2,}$`,
  'i',
);

export function emailAddressIsValid(input: string | null | undefined): boolean {
  return emailAddress.test(input ?? '');
}
