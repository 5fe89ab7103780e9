/** The back office ends many a failure with this, misspelt as it is. */
const endPhrase = 'A problem has occured which the application cannot deal with please report this to support';

/** What a reader needs of an error text of the back office, which mixes it with the parameters of its message box. */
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

/** Ten digits, as the back office writes the numbers of its documents; of a longer number the last ten. */
export function formatDocumentNumber(seed: string | number): string {
  return seed.toString().padStart(10, '0').slice(-10);
}

/** A date of the back office as it came, or "" where one of its placeholders stands for no date. */
export function dateFromBackOffice(date: string | null | undefined): string {
  return date && !/^(0001|1899|1900)-/.test(date) ? date : '';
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
