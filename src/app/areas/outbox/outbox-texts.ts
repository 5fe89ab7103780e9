import { type Html, html } from '../../infrastructure/utils/html';
import type { DocumentFamily } from '../../services/outbox/document-families';
import type { SendResult } from '../../services/outbox/send-engine';

export function deleteQuestion({ name }: DocumentFamily, hasBeenSent: boolean): Html {
  const warning = html`<strong>This ${name} has not yet been sent to Brimley!</strong><br /><br />`;
  return html`${hasBeenSent ? '' : warning}Are you sure you want to delete this ${name}?`;
}

export function moveQuestion({ countsQuantities }: DocumentFamily, toSentItems: boolean): Html {
  const question = `Are you sure you want to move this to ${toSentItems ? 'Sent Items' : 'the Outbox'}?`;
  const effect = toSentItems
    ? 'as if the item had been sent successfully'
    : 'as if the item had not been sent to Brimley';
  const more = html`<br /><br />This will perform any re-calculations of any relevant totals, ${effect}.`;
  return html`${question}${countsQuantities ? more : ''}`;
}

/** The progress of sending, with a line for each kind of document. */
export function progressOf(families: readonly DocumentFamily[], results: readonly SendResult[]): Html {
  return families.reduce(
    (lines, family) => {
      const outcome = results.find(result => result.family === family)?.outcome;
      const [mark, state] = !outcome ? ['', 'waiting'] : outcome.isSent ? ['✓', 'sent'] : ['✗', 'failed'];
      return html`${lines}<span class="send-progress ${state}">${mark}</span> ${family.plural}<br />`;
    },
    html`Sending:<br /><br />`,
  );
}
