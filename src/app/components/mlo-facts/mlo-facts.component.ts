import { booleanAttribute, Component, input, ViewEncapsulation } from '@angular/core';

/**
 * The facts of a row: values under their captions, in three columns, or in two where the text needs the room.
 *
 * A row whose values are more than text puts its own in:
 *
 *     <mlo-facts>
 *       <div class="title"><dt>Order</dt><dd>0000004263</dd></div>
 *     </mlo-facts>
 *
 * The class "title" marks what the row is known by, "wide" takes two of three columns, "long" always two, and as many
 * lines as its text needs.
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
  encapsulation: ViewEncapsulation.None, // the rows' own facts look the same
})
export class MarloFactsComponent {
  readonly values = input<readonly Fact[]>([]);
  /** The first value is what the row is known by. */
  readonly titled = input(false, { transform: booleanAttribute });
}

export type Fact = readonly [caption: string, value: string | number, mark?: 'title' | 'wide' | 'long'];
