import { withChanges } from './changes';

/** The end of many back-office error messages, with their spelling mistake. */
const endPhrase = 'A problem has occured which the application cannot deal with please report this to support';

/** Extracts the readable part of a back-office error, which also contains message-box parameters. */
export function removeBrimleyErrorFormatting(message: string): string {
  const comments = message.split('Comments=');
  if (comments.length === 2) return comments[1]!.replace(endPhrase, '');

  const parts = message.split('String=').filter(part => part !== '' && !part.includes('MessageBoxIcon'));
  const sentences = parts
    .flatMap(part => part.split('Ref:'))
    .filter(sentence => sentence !== '')
    .map(sentence => sentence.replace(/[^\w. ]+/g, ' '));
  const distinct = [...new Set(sentences)];
  const isAboutAnApproval = parts.some(part => part.includes('Ref:'));
  return (isAboutAnApproval ? (distinct[0] ?? '') : distinct.join('\r\n')).replace(endPhrase, '').trim();
}

/** Pads a document number to the back office's ten digits. Longer numbers keep their last ten. */
export function formatDocumentNumber(seed: string | number): string {
  return seed.toString().trim().padStart(10, '0').slice(-10);
}

/** A date from the back office, or "" for one of its placeholders for "no date". */
export function dateFromBackOffice(date: string | null | undefined): string {
  return date && !/^(0001|1899|1900)-/.test(date) ? date : '';
}

/** Replaces the back office's line breaks with those of text fields, so that texts can be compared. */
export function withLineFeeds(text: string): string {
  return text.replace(/\r\n?/g, '\n');
}

/** Removes spaces at the ends, too: phone keyboards add one after a word, which the back office may not keep. */
export function comparableText(text: string): string {
  return withLineFeeds(text).trim();
}

export function withComparableTexts<T extends object>(record: T): T {
  const fields = Object.entries(record).map(([name, value]: [string, unknown]) => [
    name,
    typeof value === 'string' ? comparableText(value) : value,
  ]);
  return withChanges(record, Object.fromEntries(fields) as Partial<T>);
}

const functionTypes = new Map([
  ['m', 'Minor Works'],
  ['d', 'Day Works'],
  ['q', 'Quoted Works'],
]);

/** The name of an opportunity's function type. */
export function getFunctionTypeDescription(functionType: string | null | undefined): string {
  return functionTypes.get(functionType?.toLowerCase() ?? '') ?? '(none)';
}
