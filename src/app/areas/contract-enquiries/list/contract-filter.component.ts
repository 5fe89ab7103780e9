import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, model, output, signal } from '@angular/core';
import { IonButton, IonInput } from '@ionic/angular';
import { produce } from 'immer';
import { BoundNumberDirective } from '../../../components/bound-number.directive';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { SearchMatchMode, SearchSpecificity } from '../../../infrastructure/enums/list-filters';
import { ContractProjectStatus } from '../../../infrastructure/enums/orders';
import { field } from '../../../infrastructure/utils/field';
import { Keyboard } from '../../../platform/keyboard';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { anyStatus, type ContractCriteria, emptyCriteria } from './contract-filter';
import { dateHelp, daysHelp, type Help, modeHelp, specificityHelp } from './contract-filter-help';

/** The search form for contracts, in a collapsible panel. */
@Component({
  selector: 'app-contract-filter',
  imports: [
    BoundNumberDirective,
    BoundTextDirective,
    IonButton,
    IonInput,
    MarloDatePickerComponent,
    MarloFormFieldComponent,
    MarloIconComponent,
    MarloSelectComponent,
    NgTemplateOutlet,
  ],
  templateUrl: './contract-filter.component.html',
  styleUrl: './contract-filter.component.css',
})
export class ContractFilterComponent {
  private readonly alerts = inject(MarloAlertService);
  private readonly keyboard = inject(Keyboard);

  /** The contracts have been loaded. */
  readonly isReady = input.required<boolean>();
  /** Follows what the user enters. */
  readonly criteria = model.required<ContractCriteria>();
  readonly searched = output();

  protected readonly isOpen = signal(false);

  protected readonly matchModeOptions = [
    new PickListItem(SearchMatchMode.or, 'Or'),
    new PickListItem(SearchMatchMode.and, 'And'),
  ];
  protected readonly specificityOptions = [
    new PickListItem(SearchSpecificity.like, 'Like / Contains'),
    new PickListItem(SearchSpecificity.equals, 'Equals / Exact Match'),
  ];
  protected readonly statusOptions = [
    new PickListItem(anyStatus, 'Any'),
    new PickListItem(ContractProjectStatus.won, 'Open'),
    new PickListItem(ContractProjectStatus.complete, 'Complete'),
  ];

  protected readonly matchMode = this.criterion('matchMode');
  protected readonly specificity = this.criterion('specificity');
  protected readonly searchClient = this.criterion('searchClient');
  protected readonly searchContract = this.criterion('searchContract');
  protected readonly searchSite = this.criterion('searchSite');
  protected readonly searchStatus = this.criterion('searchStatus');
  protected readonly searchStartFrom = this.criterion('searchStartFrom');
  protected readonly searchStartTo = this.criterion('searchStartTo');
  protected readonly searchDays = this.criterion('searchDays');

  protected readonly modeHelp = modeHelp;
  protected readonly specificityHelp = specificityHelp;
  protected readonly dateHelp = dateHelp;
  protected readonly daysHelp = daysHelp;

  protected toggleFilters(): void {
    if (this.isReady()) this.isOpen.update(isOpen => !isOpen);
  }

  protected search(): void {
    this.isOpen.set(false);
    this.keyboard.hide();
    this.searched.emit();
  }

  /** Keeps the match mode and the specificity. */
  protected clearFilter(): void {
    this.criteria.update(criteria => ({ ...criteria, ...emptyCriteria }));
    this.search();
  }

  protected show({ header, message }: Help): void {
    void this.alerts.tell(header, message(), 'Got it!');
  }

  private criterion<K extends keyof ContractCriteria>(key: K) {
    return field(this.criteria, change => this.criteria.update(criteria => produce(criteria, change)), key);
  }
}
