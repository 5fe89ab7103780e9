import { Component, computed, inject } from '@angular/core';
import { IonButton, IonInput, IonToggle, type ToggleCustomEvent } from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { formatDocumentNumber } from '../../../infrastructure/utils/back-office-texts';
import { dayField, field } from '../../../infrastructure/utils/field';
import { html } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloPurchaseOrderService } from '../order/marlo-purchase-order.service';
import { problemsOf } from '../order/problems-of';
import { supplierOf } from '../order/supplier-of';
import { OrderChoices } from './order-choices';

/** The "Details" tab of an order: number, contract, supplier and dates. */
@Component({
  selector: 'app-order-details',
  imports: [
    BoundTextDirective,
    IonButton,
    IonInput,
    IonToggle,
    MarloDatePickerComponent,
    MarloFormFieldComponent,
    MarloIconComponent,
    MarloSelectComponent,
  ],
  templateUrl: './order-details.component.html',
  styleUrl: './order-details.component.css',
  host: { class: 'mlo-form' },
})
export class OrderDetailsComponent {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly orders = inject(MarloPurchaseOrderService);
  private readonly toasts = inject(MarloToastsService);
  protected readonly choices = inject(OrderChoices);

  protected readonly order = computed(() => this.orders.currentPurchaseOrder()!);
  protected readonly supplier = supplierOf(this.order);
  protected readonly company = computed(() => this.companies.currentCompany()!);
  private readonly edit: typeof this.orders.edit = change => this.orders.edit(change);

  protected readonly purchaseOrderNumber = field(this.order, this.edit, 'purchaseOrderNumber');
  protected readonly emailAddress = field(this.order, this.edit, 'emailAddress');
  protected readonly orderDate = dayField(this.order, this.edit, 'orderDate');
  protected readonly dueDate = dayField(this.order, this.edit, 'dueDate');
  protected readonly internalReference = field(this.order, this.edit, 'internalReference');
  protected readonly checkedStatus = field(this.order, this.edit, 'checkedStatus');
  private readonly problems = problemsOf(this.order);
  /** The fields that are missing or wrong. */
  protected readonly wrong = computed(() => new Set(this.problems().map(({ field }) => field)));

  protected readonly contractPrompt = html`Choosing a different Contract will reset <strong>Delivery Address</strong>,
    plus the following items on <strong>all lines</strong>: <br />- Variation <br />- Item Reference <br />- Unit of
    Measure`;
  protected readonly variationPrompt = html`Choosing a different Variation will reset the following items on
    <strong>all lines</strong>: <br />- Item Reference <br />- Unit of Measure`;

  /** The back office assigns the number when the order is saved. */
  protected readonly numberComesWithSaving = computed(
    () => this.company().generatePurchaseOrderNumbers && !this.company().amendPurchaseOrderNumbers,
  );
  protected readonly purchaseOrderNumberPlaceholder = computed(() => {
    if (this.numberComesWithSaving()) return '(Save to Get)';
    const { _originalPoNumber: issued } = this.order();
    return this.company().generatePurchaseOrderNumbers && issued ? formatDocumentNumber(issued) : 'Enter...';
  });
  protected readonly numberLook = computed(() => {
    const { purchaseOrderNumber, _originalPoNumber } = this.order();
    if (!purchaseOrderNumber) return '';
    const isIssued = this.numberComesWithSaving() || purchaseOrderNumber === _originalPoNumber;
    return this.company().generatePurchaseOrderNumbers && isIssued ? 'generated-number' : 'manual-number';
  });

  protected readonly userCanSendEmail = computed(() => {
    const { checkingPurchaseOrdersAllowed, defaultPurchaseOrderCheckedStatus: status } = this.company();
    return (
      checkingPurchaseOrdersAllowed ||
      status === DefaultCheckedStatus.yes ||
      (status === DefaultCheckedStatus.unused && this.companies.serverSupports('contractEnquiry'))
    );
  });
  protected readonly showCheckedStatus = computed(
    () =>
      this.company().checkingPurchaseOrdersAllowed &&
      this.company().defaultPurchaseOrderCheckedStatus !== DefaultCheckedStatus.unused,
  );

  protected poNumberHelp(): Promise<void> {
    return this.alerts.tell(
      'Purchase Order Number',
      html`This field's colour indicates where it came from.<br /><br />If Brimley generated it, it'll look like
        this:<br /><span class="generated-number">0000000123</span><br /><br />Otherwise, it'll look like this:<br /><span
          class="manual-number"
          >0000000123</span
        >`,
      'Got it!',
    );
  }

  protected async emailRequested({ detail, target }: ToggleCustomEvent): Promise<void> {
    if (!detail.checked || this.company().userEmailAddress) {
      await this.choices.emailRequested(detail.checked);
      return;
    }
    this.toasts.error(
      'No Email Address',
      "You'll need to set your email address in Brimley before you can send emails",
    );
    setTimeout(() => (target.checked = false), 300); // lets the user see the switch turn on first
  }
}
