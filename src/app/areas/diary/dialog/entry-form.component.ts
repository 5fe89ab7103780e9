import { Component, computed, inject, model, type OnInit, signal } from '@angular/core';
import { IonTextarea, IonToggle } from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloAnimationService } from '../../../components/marlo-animation.service';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { withChanges } from '../../../infrastructure/utils/changes';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { asReceived, type DiaryEntry } from '../entry/diary-entry';
import {
  contractOf,
  isOtherCompany,
  withAllDay,
  withCompany,
  withCompanyType,
  withContract,
  withStart,
} from '../entry/entry-changes';
import { type ContractFilter, EntryChoices } from './entry-choices';

/** The form of a custom entry. Changing a field also updates the fields that depend on it. */
@Component({
  selector: 'app-entry-form',
  imports: [
    BoundTextDirective,
    IonTextarea,
    IonToggle,
    MarloDatePickerComponent,
    MarloFormFieldComponent,
    MarloInputComponent,
    MarloSelectComponent,
  ],
  templateUrl: './entry-form.component.html',
  styleUrls: ['../../../components/line-fields.css', './entry-form.component.css'],
  host: { class: 'mlo-form' },
})
export class EntryFormComponent implements OnInit {
  private readonly animations = inject(MarloAnimationService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly choices = inject(EntryChoices);

  readonly entry = model.required<DiaryEntry>();
  /** Whether the customer differs from the contract's. */
  readonly showCustomerWarning = model.required<boolean>();

  protected readonly contractTypeOptions = [
    new PickListItem('Q', 'Quoted Works'),
    new PickListItem('M', 'Minor Works'),
  ];
  protected readonly companyTypeOptions = [new PickListItem('C', 'Client'), new PickListItem('O', 'Supplier')];
  protected readonly companies = computed(() =>
    this.entry().companyType === 'C' ? this.choices.customers : this.choices.suppliers,
  );
  /** State of the toggle, which does not follow later changes of the time or duration. */
  protected readonly isAllDay = signal(false);

  /** The contract's number if it isn't offered: the user can still clear it. */
  protected readonly contractId = computed(
    () => contractOf(this.entry(), this.choices.contracts())?.uuid ?? (this.entry().refNo || null),
  );
  protected readonly arrangedFor = computed(() => this.choices.withStoredReference(this.entry()).arrangedFor);

  ngOnInit(): void {
    this.isAllDay.set(this.entry().allDay);
  }

  protected edit(changes: Partial<DiaryEntry>): void {
    this.entry.update(entry => withChanges(entry, changes));
  }

  protected dateChanged(startDate: string | null): void {
    if (startDate) this.entry.update(entry => withStart(entry, new Date(startDate)));
  }

  protected durationChanged(duration: string): void {
    this.edit({ duration: asReceived(new Date(duration)) });
  }

  protected allDayChanged(isAllDay: boolean): void {
    this.isAllDay.set(isAllDay);
    this.entry.update(entry => withAllDay(entry, isAllDay));
  }

  protected contractTypeChanged(type: string | null): void {
    this.choices.contractFilter.set(type as ContractFilter);
  }

  protected contractChanged(contractId: string | null): void {
    const contract = this.choices.contracts().find(({ uuid }) => uuid === contractId);
    const customers = this.choices.customers.options() ?? [];
    this.entry.update(entry => withContract(entry, contract, customers));
    if (!contract) {
      this.showCustomerWarning.set(false);
      return;
    }
    if (!contract.quoteNumber)
      this.toasts.error(
        'No Quote Number',
        "The selected Contract doesn't seem to have a Quote Number. Please refresh the Contract List and try again.",
      );
    this.checkCustomer();
    if (customers.some(({ value }) => value === contract.accountReference))
      setTimeout(() => this.animations.flashField('companyReference')); // the field may not have been rendered yet
  }

  protected companyTypeChanged(type: string | null): void {
    this.entry.update(entry => withCompanyType(entry, type ?? ''));
  }

  protected companyRefChanged(reference: string | null): void {
    const offered = this.companies().options() ?? [];
    this.entry.update(entry => withCompany(entry, reference ?? '', offered));
    this.checkCustomer();
  }

  private checkCustomer(): void {
    const isOther = isOtherCompany(this.entry(), this.choices.contracts());
    if (isOther !== undefined) this.showCustomerWarning.set(isOther);
  }
}
