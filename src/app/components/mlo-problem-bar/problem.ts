import { type Html, html } from '../../infrastructure/utils/html';

/** An error or a warning. If the text is empty, only its colour is shown. */
export interface Problem {
  readonly text: Html | string;
  readonly color: 'danger' | 'warning';
}

/** The error for a required field that is empty. */
export function requiredError(field: string): Problem {
  return { text: html`<strong>${field}</strong> is required`, color: 'danger' };
}
