import { type Html, html } from '../../infrastructure/utils/html';

/** Something that the user should put right, or at least know. Without a text the bar only shows its colour. */
export interface Problem {
  readonly text: Html | string;
  readonly color: 'danger' | 'warning';
}

/** What is to be said of an empty field that must be filled in. */
export function isRequired(field: string): Problem {
  return { text: html`<strong>${field}</strong> is required`, color: 'danger' };
}
