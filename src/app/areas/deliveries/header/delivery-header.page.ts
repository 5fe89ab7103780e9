import { Component, computed, inject } from '@angular/core';
import { IonContent, IonInput } from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { isRequired } from '../../../components/mlo-problem-bar/problem';
import { field } from '../../../infrastructure/utils/field';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDeliveryService } from '../delivery/marlo-delivery.service';
import { linesOfAddress } from '../orders/site-address';

/** Which order a delivery belongs to, and what stands at the head of its delivery note. */
@Component({
  selector: 'app-delivery-header',
  imports: [
    BoundTextDirective,
    IonContent,
    IonInput,
    MarloDatePickerComponent,
    MarloDocumentHeaderComponent,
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

  protected readonly deliveryDate = field(this.delivery, this.edit, 'deliveryDate');
  protected readonly deliveryNumber = field(this.delivery, this.edit, 'deliveryNumber');
  protected readonly internalRef = field(this.delivery, this.edit, 'internalRef');
  protected readonly siteAddress = computed(() => linesOfAddress(this.delivery().siteReference).trim() || '(unknown)');

  protected readonly lacksInternalRef = computed(
    () => (this.companies.currentCompany()?.internalRefRequired ?? true) && !this.internalRef(),
  );
  /** Blanks are none, as when it is saved. */
  protected readonly hasNumber = computed(() => !stringIsNullOrEmpty(this.deliveryNumber()));
  protected readonly problems = computed(() => [
    ...(this.deliveryDate() ? [] : [isRequired('Delivery Date')]),
    ...(this.hasNumber() ? [] : [isRequired('Delivery Number')]),
    ...(this.lacksInternalRef() ? [isRequired('Internal Reference')] : []),
  ]);

  protected readonly explainLock = (): Promise<void> => this.deliveries.explainLock();
}
