import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { IonFooter, IonItem, IonLabel } from '@ionic/angular';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { PurchaseOrder } from '../order/purchase-order';
import { isDueBeforeOrdered, lineNeedsAttention } from '../order/purchase-order-rules';

/** What an empty e-mail field shows when the supplier has no address either. */
export const noEmailAddress = 'Enter...';

/** Tells at the foot of an open order what it still lacks, and when it will need approval. */
@Component({
  selector: 'mlo-purchase-order-validation-bar',
  imports: [IonFooter, IonItem, IonLabel, MarloIconComponent],
  templateUrl: './mlo-purchase-order-validation-bar.component.html',
})
export class MarloPurchaseOrderValidationBarComponent {
  private readonly company = inject(MarloCompanyService).currentCompany;

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly approvalsEnabled = input(false, { transform: booleanAttribute });
  /** Only the header tells what the header lacks; the other tabs just show that there is something. */
  readonly mode = input.required<'header' | 'lines'>();
  /** The hint in the header's empty e-mail field. */
  readonly emailPlaceholder = input<string>();

  protected readonly emailAddressIsMissing = computed(() => {
    const { _emailRequested, emailAddress } = this.purchaseOrder();
    return _emailRequested && !emailAddress && this.emailPlaceholder() === noEmailAddress;
  });
  protected readonly missingFields = computed(() => {
    const order = this.purchaseOrder();
    const fields = [
      { name: 'Internal Reference', isMissing: !!this.company()?.internalRefRequired && !order.internalReference },
      { name: 'Contract', isMissing: !order.contractId },
      { name: 'Variation', isMissing: order.variationNumber === null },
      { name: 'Supplier', isMissing: !order.supplierId },
    ];
    return fields.filter(({ isMissing }) => isMissing).map(({ name }) => name);
  });
  protected readonly isDueTooEarly = computed(() => isDueBeforeOrdered(this.purchaseOrder()));
  protected readonly headerHasProblemsOtherThanAuthLimit = computed(
    () => this.isDueTooEarly() || this.emailAddressIsMissing() || this.missingFields().length > 0,
  );

  protected readonly hasNoLines = computed(() => !this.purchaseOrder().lines.length);
  protected readonly anyLineExceedsEstimate = computed(() => {
    const company = this.company();
    return !!company && this.purchaseOrder().lines.some(line => lineNeedsAttention(line, company));
  });

  private readonly isInvalid = computed(() => this.headerHasProblemsOtherThanAuthLimit() || this.hasNoLines());
  protected readonly displayIf = computed(
    () => this.isInvalid() || this.purchaseOrder()._isOverLimit || this.anyLineExceedsEstimate(),
  );
  protected readonly itemColor = computed(() =>
    this.isInvalid() || (this.anyLineExceedsEstimate() && !this.approvalsEnabled()) ? 'danger' : 'warning',
  );
  protected readonly consequence = computed(() => (this.approvalsEnabled() ? 'so will need approval' : ''));
}
