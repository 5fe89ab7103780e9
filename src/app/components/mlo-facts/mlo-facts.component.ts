import { booleanAttribute, Component, input, ViewEncapsulation } from '@angular/core';

/**
 * The details of a row: values with captions above them, in three columns, or in two if there is little space.
 *
 * Project your own elements for values that are more than plain text:
 *
 *     <mlo-facts>
 *       <div class="title"><dt>Order</dt><dd>0000004263</dd></div>
 *     </mlo-facts>
 *
 * The class "title" emphasises the value that identifies the row. "wide" values take up two of three columns. "long"
 * ones always take up two columns, and wrap. "whole" ones wrap instead of being cut off, such as dates with the
 * weekday.
 */
@Component({
  selector: 'mlo-facts',
  template: `
    <dl>
      @for (fact of values(); track $index) {
        <div [class]="titled() && $first ? 'title' : fact[2]">
          <dt>{{ fact[0] }}</dt>
          <dd>{{ fact[1] }}</dd>
        </div>
      }
      <ng-content />
    </dl>
  `,
  styleUrl: './mlo-facts.component.css',
  encapsulation: ViewEncapsulation.None, // also styles projected elements
})
export class MarloFactsComponent {
  readonly values = input<readonly Fact[]>([]);
  /** Emphasises the first value, which identifies the row. */
  readonly titled = input(false, { transform: booleanAttribute });
}

export type Fact = readonly [caption: string, value: string | number, mark?: 'title' | 'wide' | 'long' | 'whole'];
