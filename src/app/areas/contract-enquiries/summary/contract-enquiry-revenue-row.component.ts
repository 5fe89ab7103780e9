import { booleanAttribute, Component, inject, input } from '@angular/core';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { revenueColumns, type RevenueRow } from './figures';

/** A row of the revenue table. A tap on a value shows it in full, since it may be cut off. */
@Component({
  selector: 'app-contract-enquiry-revenue-row',
  template: `
    <span class="name">{{ row().displayText }}</span>
    @for (column of columns; track column) {
      <button type="button" [attr.aria-label]="column + ': ' + row().values[$index]" (click)="showValue($index)">
        @if (useCompactLayout()) {
          <small>{{ column }}</small>
        }
        {{ row().values[$index] }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 2fr repeat(4, minmax(0, 1fr));
      align-items: center;
      border-bottom: 1px solid var(--mlo-border);
    }

    .name {
      padding: 8px 8px 8px 0;
    }

    button {
      min-height: var(--mlo-tap);
      padding: 4px;
      border-inline-start: 1px solid var(--mlo-border);
      font-size: var(--mlo-text-small);
      font-variant-numeric: tabular-nums;
      line-height: 1.4;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }

    :host(.compact) {
      grid-template-columns: repeat(4, minmax(0, 1fr));
      padding-bottom: 4px;
    }

    :host(.compact) .name {
      grid-column: 1 / -1;
      padding: 8px 0 0;
      font-weight: 600;
    }

    :host(.compact) button {
      padding-inline: 0;
      border: 0;
    }

    /* Two by two on a small phone, or with large text. */
    @container (max-width: 17.9rem) {
      :host(.compact) {
        grid-template-columns: repeat(2, minmax(0, 1fr));
      }
    }

    small {
      display: block;
    }
  `,
  host: { '[class.compact]': 'useCompactLayout()' },
})
export class ContractEnquiryRevenueRowComponent {
  private readonly alerts = inject(MarloAlertService);

  readonly row = input.required<RevenueRow>();
  /** Shows the values below the label, each with the name of its column. */
  readonly useCompactLayout = input(false, { transform: booleanAttribute });

  protected readonly columns = revenueColumns;

  protected showValue(column: number): void {
    const { displayText, values } = this.row();
    void this.alerts.tell([displayText, revenueColumns[column]!], values[column]!);
  }
}
