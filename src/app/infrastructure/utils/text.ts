import { type Html, html, linesAsHtml } from './html';

type Plain = string | number | boolean | null | undefined;

/** True also for a text of white space only; never for a number or a flag. */
export function stringIsNullOrEmpty(input: Plain): input is '' | null | undefined {
  return String(input ?? '').trim() === '';
}

/** Whether a search text matches: in any letter case, and everything that is not blank when there is nothing to search for. */
export function stringIncludes(input: Plain, searchString: Plain): boolean {
  if (stringIsNullOrEmpty(input)) return false;
  if (stringIsNullOrEmpty(searchString)) return true;
  return String(input).toUpperCase().includes(String(searchString).trim().toUpperCase());
}

export function ciContains(a: string | null | undefined, b: string | null | undefined): boolean {
  return !!a && !!b && a.toLocaleLowerCase().includes(b.toLocaleLowerCase());
}

const ignoringCaseAndAccents = new Intl.Collator(undefined, { sensitivity: 'base' });

/** Texts are equal in any letter case, with or without their accents; other values only when they are the same. */
export function ciEquals(a: unknown, b: unknown): boolean {
  return typeof a === 'string' && typeof b === 'string' ? ignoringCaseAndAccents.compare(a, b) === 0 : a === b;
}

/** As `ciEquals`, a missing text being an empty one. */
export function stringEqualsIgnoreCase(x: string | null | undefined, y: string | null | undefined): boolean {
  return ciEquals(x ?? '', y ?? '');
}

/** Outside text as markup, each of its line breaks as so many tags. */
export function newLineToBrTag(input: string | null | undefined, numberOfBrTags = 1): Html {
  return stringIsNullOrEmpty(input) ? html`` : linesAsHtml(input, numberOfBrTags);
}

/** Knows only "<br>" written exactly so, as the back office writes it. */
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
