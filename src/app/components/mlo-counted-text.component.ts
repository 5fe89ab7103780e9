import { booleanAttribute, Component, input, model } from '@angular/core';
import { IonTextarea } from '@ionic/angular';
import { MarloCharacterCountdownComponent } from './mlo-character-countdown/mlo-character-countdown.component';
import { MarloFormFieldComponent } from './mlo-form-field.component';

/** A text area with a label above it and a character count below. */
@Component({
  selector: 'mlo-counted-text',
  imports: [IonTextarea, MarloCharacterCountdownComponent, MarloFormFieldComponent],
  template: `
    <mlo-form-field [label]="label()">
      <ion-textarea
        autoGrow
        [placeholder]="placeholder()"
        [autocapitalize]="capitals()"
        [maxlength]="endsAtLimit() ? limit() : undefined"
        [value]="value()"
        [disabled]="disabled()"
        (ionInput)="value.set($event.detail.value ?? '')"
      />
    </mlo-form-field>
    <mlo-character-countdown [value]="value()" [maxLength]="limit()" />
  `,
  styles: `
    :host {
      display: block;
      max-width: 640px;
      margin: 0 auto;
      padding: 0 16px 24px;
    }

    ion-textarea {
      min-height: 40vh;
    }

    mlo-character-countdown {
      margin-top: 8px;
    }
  `,
})
export class MarloCountedTextComponent {
  readonly label = input.required<string>();
  readonly value = model.required<string>();
  readonly limit = input.required<number>();
  readonly placeholder = input('(none)');
  /** Enforces the limit. Otherwise it is only displayed. */
  readonly endsAtLimit = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Where the keyboard switches to capital letters. */
  readonly capitals = input<'off' | 'sentences'>('off');
}
