import { Component, input, viewChildren } from '@angular/core';
import { type CollapsibleCard, MarloCollapsibleCardComponent } from './mlo-collapsible-card.component';

/** Cards of which one is open at a time. */
@Component({
  selector: 'mlo-collapsible-card-list',
  imports: [MarloCollapsibleCardComponent],
  template: `
    @for (card of cards(); track $index) {
      <mlo-collapsible-card [card]="card" (toggled)="$event.didOpen && closeOthers(card)" />
    }
  `,
  styles: ':host { display: flow-root }',
})
export class MarloCollapsibleCardListComponent {
  readonly cards = input<readonly CollapsibleCard[]>([]);
  private readonly components = viewChildren(MarloCollapsibleCardComponent);

  protected closeOthers(opened: CollapsibleCard): void {
    for (const component of this.components()) if (component.card() !== opened) component.close();
  }
}
