import { Component, input } from '@angular/core';
import {
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonItemDivider,
  IonItemGroup,
  IonLabel,
  IonList,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { asHtml, type Html } from '../../infrastructure/utils/html';
import { hasBeenEmailed, type SendResult } from '../../services/outbox/send-engine';

interface ReportLine {
  readonly isGood: boolean;
  readonly text: string;
}

/** Modal that lists the outcome for each kind of document sent together. Shown when something has gone wrong. */
@Component({
  selector: 'app-outbox-error',
  imports: [
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonItemDivider,
    IonItemGroup,
    IonLabel,
    IonList,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloIconComponent,
  ],
  templateUrl: './outbox-error.page.html',
  styles: `
    .in-item {
      align-self: flex-start;
      margin-top: 8px;
    }

    span {
      font-size: var(--mlo-text);
    }
  `,
})
export class OutboxErrorPage {
  readonly results = input.required<readonly SendResult[]>();

  protected linesOf({ outcome }: SendResult): ReportLine[] {
    if (!outcome.isSent) return [bad(outcome.reason)];
    const sent = good('Sent successfully!');
    const { emailStates } = outcome;
    if (!emailStates.length) return [sent];
    const failed = emailStates.filter(state => !hasBeenEmailed(state));
    if (!failed.length) return [sent, good('All emails queued successfully!')];
    return [
      sent,
      ...failed.map(({ purchaseOrderNumber: number }) =>
        bad(`Email failed to send${number ? ` for P/O ${number}` : ''}`),
      ),
    ];
  }
}

function good(text: string): ReportLine {
  return { isGood: true, text };
}

function bad(reason: Html | string): ReportLine {
  return { isGood: false, text: String(asHtml(reason)) };
}
