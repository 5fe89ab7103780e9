import { Component, computed, inject, input } from '@angular/core';
import { IonFooter, IonItem, IonLabel } from '@ionic/angular';
import { produce } from 'immer';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import type { Company } from '../../../services/account/company';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { putLine } from '../order/purchase-order-changes';
import { estimateWarnings, findFieldProblems } from '../order/purchase-order-line-checks';
import { checkOrderWithinLimit } from '../order/purchase-order-rules';

/** Tells at the foot of the line editor what the line lacks, and which estimate or limit it breaks. */
@Component({
  selector: 'app-line-problems',
  imports: [IonFooter, IonItem, IonLabel, MarloIconComponent],
  template: `
    @if (fieldProblems().length || warnings().length) {
      <ion-footer role="status">
        @if (fieldProblems().length) {
          <ion-item class="mlo-notice danger" lines="none">
            <mlo-icon slot="start" name="alert-circle" />
            <ion-label class="ion-text-wrap">
              @for (problem of fieldProblems(); track problem.field) {
                <div>
                  <strong>{{ problem.field }}</strong> {{ problem.text }} <small>{{ problem.hint }}</small>
                </div>
              }
            </ion-label>
          </ion-item>
        }
        @if (warnings().length) {
          <ion-item class="mlo-notice" lines="none" [class]="warningColor()">
            <mlo-icon slot="start" name="warning" />
            <ion-label class="ion-text-wrap">
              @for (warning of warnings(); track warning.text) {
                <div>{{ warning.text }} {{ consequence() }}</div>
              }
            </ion-label>
          </ion-item>
        }
      </ion-footer>
    }
  `,
  styles: `
    div {
      font-size: var(--mlo-text-small);
      line-height: 1.4;
    }
  `,
})
export class LineProblemsComponent {
  private readonly approvalsAvailable = inject(MarloIdentityService).approvalsAvailable;

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly line = input.required<PurchaseOrderLine>();
  readonly company = input.required<Company>();
  readonly isGuarded = input.required<boolean>();

  protected readonly fieldProblems = computed(() => findFieldProblems(this.line()));
  protected readonly consequence = computed(() => (this.approvalsAvailable() ? 'so will need approval' : ''));
  protected readonly warnings = computed(() => {
    const limit = { text: 'This Order exceeds your authorisation limit', color: 'warning' };
    const withLine = produce(this.purchaseOrder(), order => putLine(order, this.line()));
    const { _isOverLimit } = checkOrderWithinLimit(withLine, this.company());
    return [...estimateWarnings(this.line(), this.company(), this.isGuarded()), ...(_isOverLimit ? [limit] : [])];
  });
  protected readonly warningColor = computed(() =>
    this.warnings().some(({ color }) => color === 'danger') ? 'danger' : 'warning',
  );
}
