import { Component, input, output, signal } from '@angular/core';
import type { Html } from '../../infrastructure/utils/html';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';

export interface CollapsibleCard {
  title?: string;
  subtitle?: string;
  content: Html;
}

/** The card counts as open or closed only when most of the animation is over. */
const settlingTime = 200;

@Component({
  selector: 'mlo-collapsible-card',
  imports: [MarloIconComponent],
  templateUrl: './mlo-collapsible-card.component.html',
  styleUrl: './mlo-collapsible-card.component.css',
  host: { '(click)': 'toggleVisibility()', '[class.active]': 'isOpen()', '[class.expanded]': 'isExpanded()' },
})
export class MarloCollapsibleCardComponent {
  readonly card = input.required<CollapsibleCard>();
  readonly toggled = output<{ didOpen: boolean; card: CollapsibleCard }>();

  protected readonly isExpanded = signal(false);
  protected readonly isOpen = signal(false);
  private settling?: ReturnType<typeof setTimeout>;

  close(): void {
    if (this.isOpen()) this.turn(false);
  }

  protected toggleVisibility(): void {
    this.turn(!this.isOpen());
  }

  private turn(open: boolean): void {
    this.isExpanded.set(open);
    this.toggled.emit({ didOpen: open, card: this.card() });
    clearTimeout(this.settling);
    this.settling = setTimeout(() => this.isOpen.set(open), settlingTime);
  }
}
