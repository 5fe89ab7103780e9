import { Component, computed, inject, input } from '@angular/core';
import { PopoverController } from '@ionic/angular';
import { MarloLineTypeChipComponent } from '../../../components/mlo-line-type-chip/mlo-line-type-chip.component';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { ApprovalErrorMode } from '../../../infrastructure/enums/approvals';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { type ApprovalDocumentLine, lineType } from '../document/approval-document-line';
import { breaksBudget } from './budget-checks';
import { MarloApprovalErrorComponent } from './mlo-approval-error.component';

/** A line of a document. Values over budget are marked; a tap on one explains why. */
@Component({
  selector: 'app-approval-line',
  imports: [MarloLineTypeChipComponent, MloDatePipe],
  template: `
    @let item = line();
    <div class="head">
      <div>
        <h2>{{ item.description || '(none)' }}</h2>
        <p>
          <span>{{ item.contractNumber }}</span>
          @if (item.itemDate) {
            <span>Date {{ (item.itemDate | mloDate: settings().dateDisplayFormat) || '-' }}</span>
          }
        </p>
      </div>
      <mlo-line-type-chip [lineMode]="mode()" />
    </div>
    <div class="values">
      @for (value of values(); track value.label) {
        @if (value.mode !== undefined) {
          <button type="button" class="over-budget" (click)="explain(value.mode)">
            <span>{{ value.label }}</span>
            <strong>{{ value.text }}</strong>
          </button>
        } @else {
          <div>
            <span>{{ value.label }}</span>
            <strong>{{ value.text }}</strong>
          </div>
        }
      }
    </div>
  `,
  styleUrl: './approval-line.component.css',
  host: { role: 'listitem' },
})
export class ApprovalLineComponent {
  private readonly popovers = inject(PopoverController);
  protected readonly settings = inject(MarloAppService).appSettings;

  readonly line = input.required<ApprovalDocumentLine>();
  readonly transactionType = input.required<string>();
  readonly showRate = input.required<boolean>();
  readonly showRetention = input.required<boolean>();

  protected readonly mode = computed(() => lineType(this.line()));
  /** `mode` is set for values over budget only, and selects the explanation. */
  protected readonly values = computed(() => {
    const { hoursOrQuantity, unitOfMeasure, itemCostTotal, itemCostRate, lineRetention } = this.line();
    const over = (mode: ApprovalErrorMode) => (breaksBudget(this.line(), mode) ? mode : undefined);
    const ifShown = (mode: ApprovalErrorMode, text: string | number) =>
      this.showRate() ? { text, mode: over(mode) } : { text: '-', mode: undefined };
    return [
      {
        label: 'Quantity',
        text: unitOfMeasure ? `${hoursOrQuantity} (${unitOfMeasure})` : hoursOrQuantity,
        mode: over(ApprovalErrorMode.qty),
      },
      { label: 'Cost', ...ifShown(ApprovalErrorMode.cost, itemCostTotal) },
      { label: 'Rate', ...ifShown(ApprovalErrorMode.rate, itemCostRate || '(none)') },
      {
        label: lineRetention < 0 ? 'Retention Release' : 'Retention',
        text: this.showRetention() ? lineRetention : 'n/a',
        mode: undefined,
      },
    ];
  });

  protected async explain(mode: ApprovalErrorMode): Promise<void> {
    const popover = await this.popovers.create({
      component: MarloApprovalErrorComponent,
      componentProps: { line: this.line(), mode, transactionType: this.transactionType() },
      cssClass: 'mlo-alert',
      backdropDismiss: false,
    });
    await popover.present();
  }
}
