import { Component, computed, inject, input, resource } from '@angular/core';
import { IonItem, IonLabel } from '@ionic/angular';
import { mayHaveArrived } from '../services/outbox/document-kind';
import { UnconfirmedDocuments } from '../services/outbox/unconfirmed-documents';
import { MarloIconComponent } from './mlo-icon/mlo-icon.component';

/**
 * Warns at the top of a document that the back office may have received it already. If the user adds something and
 * sends it again, the back office may refuse it, or count the rest twice.
 */
@Component({
  selector: 'mlo-unconfirmed-notice',
  imports: [IonItem, IonLabel, MarloIconComponent],
  template: `
    @if (isShown()) {
      <ion-item class="mlo-notice danger" lines="none">
        <mlo-icon slot="start" [name]="remark.icon!" />
        <ion-label class="ion-text-wrap">{{ remark.text }}</ion-label>
      </ion-item>
    }
  `,
})
export class MarloUnconfirmedNoticeComponent {
  private readonly documents = inject(UnconfirmedDocuments);

  /** The key of the document. */
  readonly uuid = input.required<string>();

  protected readonly remark = mayHaveArrived;
  private readonly unconfirmed = resource({ loader: () => this.documents.getAll() });
  protected readonly isShown = computed(() => this.unconfirmed.hasValue() && this.unconfirmed.value().has(this.uuid()));
}
