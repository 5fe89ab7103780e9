import { formatDate, startOfDay } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';

/** The help behind a field's question mark. Some messages contain dates relative to today. */
export interface Help {
  readonly header: string;
  readonly message: () => Html;
}

const paragraphs = (...texts: Html[]): Html => texts.reduce((all, text) => html`${all}<br /><br />${text}`);

export const modeHelp: Help = {
  header: 'Match Mode',
  message: () =>
    paragraphs(
      html`Choose how Contracts should be matched.`,
      html`Choose <strong>Or</strong> to include a Contract in the results when it matches <em>any</em> of the criteria
      entered.`,
      html`Choose <strong>And</strong> to only include those Contracts which match <em>all</em> of the criteria.`,
      html`Date fields are <strong>always</strong> handled together, regardless of this setting.`,
    ),
};

export const specificityHelp: Help = {
  header: 'Specificity',
  message: () =>
    paragraphs(
      html`Choose how specific text-based searches should be.`,
      html`Choose <strong>Like / Contains</strong> to include a Contract in the results when the field
      <em>includes</em> the search term.`,
      html`Choose <strong>Equals / Exact Match</strong> to only include those Contracts on which the field
      <em>exactly matches</em> the search term.`,
    ),
};

export const dateHelp: Help = {
  header: 'Contract Start Date',
  message: () =>
    paragraphs(
      html`Filter the list of contracts to those with start dates within the range provided,
      <strong><em>inclusively</em></strong
      >.`,
      html`Provide a <strong>From</strong> value and no <strong>To</strong> value to show all contracts starting
      <em>on or after</em> the given date.`,
      html`Similarly, provide only a <strong>To</strong> value to show all contracts starting <em>on or before</em> the
      given date.`,
      html`Date fields are <strong>always</strong> handled together, regardless of the
      <strong>Match Mode</strong> setting.`,
    ),
};

export const daysHelp: Help = {
  header: 'Ended In Last...',
  message: () =>
    paragraphs(
      html`Show Contracts which ended in the last <strong><em>x</em></strong> days.`,
      example('For example', 7),
      example('Or', 30),
    ),
};

function example(start: string, days: number): Html {
  const first = startOfDay(new Date(), -days);
  return html`${start}, enter <strong>${days}</strong> to show Contracts that ended <em>on or after</em>
    <strong>${formatDate(first, 'EEEE dd MMMM yyyy')}</strong>.`;
}
