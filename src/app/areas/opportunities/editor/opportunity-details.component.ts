import { Component, computed, inject, input } from '@angular/core';
import { IonCard, IonCardHeader, IonCardTitle, IonCheckbox, IonItem, IonLabel, IonList, IonNote } from '@ionic/angular';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { getFunctionTypeDescription } from '../../../infrastructure/utils/back-office-texts';
import { roundTo } from '../../../infrastructure/utils/money';
import { AddressFieldComponent } from './address-field.component';
import { OpportunityChoices } from './opportunity-choices';
import { OpportunityDraft } from './opportunity-draft';

/** The "Details" tab: name and address of the job, its estimated value and its progress. */
@Component({
  selector: 'app-opportunity-details',
  imports: [
    AddressFieldComponent,
    IonCard,
    IonCardHeader,
    IonCardTitle,
    IonCheckbox,
    IonItem,
    IonLabel,
    IonList,
    IonNote,
    MarloFormFieldComponent,
    MarloIconComponent,
    MarloInputComponent,
    MarloSelectComponent,
  ],
  templateUrl: './opportunity-details.component.html',
  styleUrl: './editor-fields.css',
  host: { class: 'mlo-form' },
})
export class OpportunityDetailsComponent {
  protected readonly draft = inject(OpportunityDraft);
  protected readonly choices = inject(OpportunityChoices);

  readonly isNumberAmendable = input.required<boolean>();

  protected readonly opportunity = this.draft.opportunity;
  protected readonly jobName = this.draft.field('jobName');
  protected readonly methodRef = this.draft.field('methodRef');
  protected readonly assignedTo = this.draft.field('assignedTo');
  protected readonly estimatedCosts = this.draft.field('estimatedCosts');
  protected readonly estimatedMargin = this.draft.field('estimatedMargin');
  protected readonly shownMargin = computed(() => roundTo(this.estimatedMargin()));
  protected readonly estimatedRevenue = this.draft.field('estimatedRevenue');
  protected readonly statusRef = this.draft.field('statusRef');
  protected readonly stageRef = this.draft.field('stageRef');
  protected readonly completionReasonRef = this.draft.field('completionReasonRef');
  protected readonly exclude = this.draft.field('exclude');

  protected readonly functionType = computed(() => getFunctionTypeDescription(this.opportunity().functionType));
}
