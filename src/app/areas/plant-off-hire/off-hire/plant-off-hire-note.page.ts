import { Component, input } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonList,
  IonTextarea,
  IonTitle,
  IonToggle,
  IonToolbar,
} from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { dialogDraft } from '../../../components/dialog-draft';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { DeliveryNote } from '../../deliveries/delivery/delivery';

/** Dialog to edit an off-hire's note. Returns the changed note, or nothing if the user cancels. */
@Component({
  selector: 'app-plant-off-hire-note',
  imports: [
    BoundTextDirective,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonList,
    IonTextarea,
    IonTitle,
    IonToggle,
    IonToolbar,
    MarloCloseButtonComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><mlo-close-button /></ion-buttons>
        <ion-title>Delivery Note</ion-title>
        <ion-buttons slot="end">
          <ion-button strong [disabled]="!draft.hasChanges()" (click)="draft.done(draft())">Save</ion-button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-list>
        <ion-item>
          <ion-toggle [checked]="draft().queryFlag" (ionChange)="edit({ queryFlag: $event.detail.checked })"
            >Query?</ion-toggle
          >
        </ion-item>
        <ion-item lines="none">
          <ion-textarea
            aria-label="Note"
            placeholder="Note..."
            autoGrow
            autocapitalize="sentences"
            [rows]="6"
            [spellcheck]="true"
            [mloText]="draft().note ?? ''"
            (mloTextChange)="edit({ note: $event })"
          />
        </ion-item>
      </ion-list>
    </ion-content>
  `,
})
export class PlantOffHireNotePage {
  readonly deliveryNote = input.required<DeliveryNote>();

  protected readonly draft = dialogDraft(this.deliveryNote, () => ({
    header: 'Unsaved Changes',
    message: 'Do you want to discard your changes?',
  }));

  protected edit(changes: Partial<DeliveryNote>): void {
    this.draft.update(note => withChanges(note, changes));
  }
}
