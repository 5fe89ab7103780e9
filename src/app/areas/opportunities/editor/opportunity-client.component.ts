import { Component, inject } from '@angular/core';
import { IonCheckbox } from '@ionic/angular';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { AddressFieldComponent } from './address-field.component';
import { OpportunityChoices } from './opportunity-choices';
import { OpportunityDraft } from './opportunity-draft';

/** The "Client" tab: an existing customer, whose details can't be edited here, or a new client. */
@Component({
  selector: 'app-opportunity-client',
  imports: [AddressFieldComponent, IonCheckbox, MarloInputComponent, MarloSelectComponent],
  template: `
    @let usesAccount = draft.opportunity().useClientRef;
    <div class="wide">
      <span class="mlo-label">Use Existing Account?</span>
      <div class="ticked">
        <ion-checkbox
          aria-label="Use Existing Account?"
          [checked]="usesAccount"
          (ionChange)="draft.autoClientChanged($event.detail.checked)"
        />
        <mlo-select
          title="Client"
          clear="true"
          refreshable
          [value]="choices.clients.options() && draft.opportunity().clientRef"
          [options]="choices.clients.options()"
          [disabled]="!usesAccount"
          (mloChange)="draft.customerChanged($event ?? '')"
          (refreshOptions)="choices.clients.refresh($event)"
        />
      </div>
    </div>
    <div class="wide">
      <span class="mlo-label">Name</span>
      <mlo-input
        id="clientName"
        title="Client Name"
        [value]="name()"
        [disabled]="usesAccount"
        (valueChange)="name.set($event ?? '')"
      />
    </div>
    <div class="wide">
      <span class="mlo-label">Address</span>
      <mlo-address-field
        id="clientAddress"
        title="Edit Client Address"
        line="Client Address"
        name="clientAddress"
        [disabled]="usesAccount"
      />
    </div>
    <div class="wide">
      <span class="mlo-label">Contact</span>
      <mlo-input
        id="clientContact"
        title="Client Contact"
        [value]="contact()"
        [disabled]="usesAccount"
        (valueChange)="contact.set($event ?? '')"
      />
    </div>
    <div class="wide">
      <span class="mlo-label">Telephone</span>
      <mlo-input
        id="clientTelephone"
        title="Client Telephone"
        [value]="telephone()"
        [disabled]="usesAccount"
        (valueChange)="telephone.set($event ?? '')"
      />
    </div>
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
