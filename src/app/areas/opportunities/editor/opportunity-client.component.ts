import { Component, inject } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { AddressFieldComponent } from './address-field.component';
import { OpportunityChoices } from './opportunity-choices';
import { OpportunityDraft } from './opportunity-draft';

/** The "Client" tab: an existing customer, whose details can't be edited here, or a new client. */
@Component({
  selector: 'app-opportunity-client',
  imports: [AddressFieldComponent, IonCheckbox, MarloFormFieldComponent, MarloInputComponent, MarloSelectComponent],
  template: `
    @let usesAccount = draft.opportunity().useClientRef;
    <mlo-form-field class="wide ticked" label="Use Existing Account?">
      <ion-checkbox [checked]="usesAccount" (ionChange)="draft.autoClientChanged($event.detail.checked)" />
      <mlo-select
        title="Client"
        clear="true"
        [value]="draft.opportunity().clientRef"
        [options]="choices.clients"
        [disabled]="!usesAccount"
        (mloChange)="draft.customerChanged($event ?? '')"
      />
    </mlo-form-field>
    <mlo-input
      class="wide"
      id="clientName"
      label="Name"
      title="Client Name"
      [value]="name()"
      [disabled]="usesAccount"
      (valueChange)="name.set($event ?? '')"
    />
    <mlo-address-field
      class="wide"
      id="clientAddress"
      label="Address"
      title="Edit Client Address"
      line="Client Address"
      name="clientAddress"
      [disabled]="usesAccount"
    />
    <mlo-input
      class="wide"
      id="clientContact"
      label="Contact"
      title="Client Contact"
      [value]="contact()"
      [disabled]="usesAccount"
      (valueChange)="contact.set($event ?? '')"
    />
    <mlo-input
      class="wide"
      id="clientTelephone"
      label="Telephone"
      title="Client Telephone"
      [value]="telephone()"
      [disabled]="usesAccount"
      (valueChange)="telephone.set($event ?? '')"
    />
  `,
  styleUrl: './editor-fields.css',
  host: { class: 'mlo-form' },
})
export class OpportunityClientComponent {
  protected readonly draft = inject(OpportunityDraft);
  protected readonly choices = inject(OpportunityChoices);

  protected readonly name = this.draft.field('clientName');
  protected readonly contact = this.draft.field('clientContact');
  protected readonly telephone = this.draft.field('clientTelephone');
}
