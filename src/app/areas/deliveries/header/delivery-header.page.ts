import { Component, computed, inject } from '@angular/core';
import { IonContent, IonInput } from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { requiredError } from '../../../components/mlo-problem-bar/problem';
import { dayField, field } from '../../../infrastructure/utils/field';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDeliveryService } from '../delivery/marlo-delivery.service';
import { linesOfAddress } from '../orders/site-address';

/** Shows a delivery's order, and edits the delivery's number, date and reference. */
@Component({
  selector: 'app-delivery-header',
  imports: [
    BoundTextDirective,
    IonContent,
    IonInput,
    MarloDatePickerComponent,
    MarloDocumentHeaderComponent,
    MarloFormFieldComponent,
    MarloProblemBarComponent,
  ],
  templateUrl: './delivery-header.page.html',
  styleUrl: './delivery-header.page.css',
})
export class DeliveryHeaderPage {
  private readonly companies = inject(MarloCompanyService);
  private readonly deliveries = inject(MarloDeliveryService);

  protected readonly isOpen = computed(() => !!this.deliveries.current());
  protected readonly delivery = computed(() => this.deliveries.current()!);
  private readonly edit: typeof this.deliveries.edit = change => this.deliveries.edit(change);

  protected readonly deliveryDate = dayField(this.delivery, this.edit, 'deliveryDate');
  protected readonly deliveryNumber = field(this.delivery, this.edit, 'deliveryNumber');
  protected readonly internalRef = field(this.delivery, this.edit, 'internalRef');
  protected readonly siteAddress = computed(() => linesOfAddress(this.delivery().siteReference).trim() || '(unknown)');

  protected readonly lacksInternalRef = computed(
    () => (this.companies.currentCompany()?.internalRefRequired ?? true) && !this.internalRef(),
  );
  /** A blank number counts as missing, as it does when saving. */
  protected readonly hasNumber = computed(() => !stringIsNullOrEmpty(this.deliveryNumber()));
  protected readonly problems = computed(() => [
    ...(this.deliveryDate() ? [] : [requiredError('Delivery Date')]),
    ...(this.hasNumber() ? [] : [requiredError('Delivery Number')]),
    ...(this.lacksInternalRef() ? [requiredError('Internal Reference')] : []),
  ]);

  protected readonly explainLock = (): Promise<void> => this.deliveries.explainLock();
}
