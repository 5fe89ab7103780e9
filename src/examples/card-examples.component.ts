import { Component, signal } from '@angular/core';
import { IonItemDivider, IonTextarea } from '@ionic/angular';
import { MarloCharacterCountdownComponent } from '../app/components/mlo-character-countdown/mlo-character-countdown.component';
import { MarloCollapsibleCardListComponent } from '../app/components/mlo-collapsible-cards/mlo-collapsible-card-list.component';
import { MarloLineTypeChipComponent } from '../app/components/mlo-line-type-chip/mlo-line-type-chip.component';
import { LineMode } from '../app/infrastructure/enums/orders';
import { html } from '../app/infrastructure/utils/html';

@Component({
  selector: 'app-card-examples',
  imports: [
    IonItemDivider,
    IonTextarea,
    MarloCharacterCountdownComponent,
    MarloCollapsibleCardListComponent,
    MarloLineTypeChipComponent,
  ],
  template: `
    <ion-item-divider>Line types</ion-item-divider>
    <div class="ion-padding line-types">
      @for (mode of lineModes; track mode) {
        <mlo-line-type-chip [lineMode]="mode" />
      }
    </div>

    <ion-item-divider>Character countdown</ion-item-divider>
    <div class="ion-padding">
      <ion-textarea
        aria-label="Note"
        placeholder="Note"
        [value]="note()"
        (ionInput)="note.set($event.detail.value ?? '')"
      />
      <mlo-character-countdown [value]="note()" maxLength="220" />
      <mlo-character-countdown [value]="note()" maxLength="100" />
      <mlo-character-countdown [value]="note()" maxLength="25000" />
    </div>

    <ion-item-divider>Collapsible cards</ion-item-divider>
    <mlo-collapsible-card-list [cards]="cards" />
  `,
  styles: `
    .line-types {
      display: flex;
      flex-wrap: wrap;
      gap: 0 8px;
    }
  `,
})
export class CardExamplesComponent {
  protected readonly lineModes = Object.values(LineMode);
  protected readonly note = signal('');
  protected readonly cards = [
    {
      subtitle: 'What are push notifications?',
      content: html`<p>Short messages that arrive even when the app is closed.</p>`,
    },
    {
      subtitle: 'When will I get one?',
      content: html`<p>When a document waits for <strong>your approval</strong>.</p>
        <p>Tap it to open the document, or approve it at once.</p>`,
    },
    { subtitle: 'With a title', title: 'Both headings', content: html`<p>And a body.</p>` },
  ];
}
