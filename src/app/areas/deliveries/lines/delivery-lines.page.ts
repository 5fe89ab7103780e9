import { Component, computed, inject } from '@angular/core';
import { IonContent, IonSelect, IonSelectOption, IonToolbar } from '@ionic/angular';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import type { Problem } from '../../../components/mlo-problem-bar/problem';
import { html } from '../../../infrastructure/utils/html';
import { ColourKeyHintComponent } from '../colour-key/colour-key-hint.component';
import { type Fill, filled, hasQuantity, lacksHireQuantity } from '../delivery/delivery-rules';
import { MarloDeliveryService } from '../delivery/marlo-delivery.service';
import { DeliveryLineComponent } from './delivery-line.component';

/** The lines of a delivery, where the user enters what was received. */
@Component({
  selector: 'app-delivery-lines',
  imports: [
    ColourKeyHintComponent,
    DeliveryLineComponent,
    IonContent,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    MarloDocumentHeaderComponent,
    MarloListComponent,
    MarloProblemBarComponent,
  ],
  templateUrl: './delivery-lines.page.html',
  styleUrl: './delivery-lines.page.css',
})
export class DeliveryLinesPage {
  protected readonly deliveries = inject(MarloDeliveryService);
  protected readonly delivery = this.deliveries.current;

  protected readonly problems = computed<Problem[]>(() => {
    const details = this.delivery()?.details ?? [];
    const nothing = html`At least one <strong><em>This</em></strong> field must have a value`;
    const noQuantity = html`<strong>Plant Hire</strong> entries must include a Quantity`;
    return [
      ...(details.some(hasQuantity) ? [] : [{ text: nothing, color: 'danger' as const }]),
      ...(details.some(lacksHireQuantity) ? [{ text: noQuantity, color: 'danger' as const }] : []),
    ];
  });

  /** Resets the select afterwards, so that the same option can be chosen again. */
  protected autoFill(select: IonSelect, fill: Fill | null): void {
    if (!fill) return;
    this.deliveries.editLines(line => filled(line, fill));
    setTimeout(() => (select.value = null));
  }

  protected readonly explainLock = (): Promise<void> => this.deliveries.explainLock();
}
