import { CurrencyPipe } from '@angular/common';
import { booleanAttribute, Component, input, output } from '@angular/core';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import type { OpportunityGroup } from './pipeline';

/** Header of a stage in the pipeline. Sticks to the top while the stage's opportunities scroll. */
@Component({
  selector: 'app-stage-header',
  imports: [CurrencyPipe, MarloIconComponent],
  host: { role: 'listitem' },
  template: `
    <button type="button" [attr.aria-expanded]="isOpen()" (click)="toggled.emit()">
      <span>
        <strong>{{ group().name }}</strong>
        <span class="detail">
          Revenue: <span class="amount">{{ group().revenue | currency: 'GBP' }}</span>
        </span>
      </span>
      <mlo-icon [name]="['fas', isOpen() ? 'chevron-down' : 'chevron-left']" />
    </button>
  `,
  styles: `
    :host {
      position: sticky;
      top: 0;
      z-index: 2;
      display: block;
    }

    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 16px;
      width: 100%;
      min-height: 56px;
      padding: 8px 16px;
      border-bottom: 1px solid var(--mlo-border);
      background: var(--ion-color-light);
      color: var(--ion-text-color);
      font-size: var(--mlo-text);
      line-height: 1.4;
      text-align: start;
    }

    .detail {
      display: block;
      color: var(--ion-color-medium);
      font-size: var(--mlo-text-small);
    }

    .amount {
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class StageHeaderComponent {
  readonly group = input.required<OpportunityGroup>();
  readonly isOpen = input(false, { transform: booleanAttribute });
  readonly toggled = output();
}
