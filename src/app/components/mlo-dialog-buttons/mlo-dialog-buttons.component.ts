import { afterNextRender, booleanAttribute, Component, ElementRef, inject, input, output } from '@angular/core';
import { Platform } from '@ionic/angular';

/** The buttons of a dialog, "Cancel" and a confirming one, in the style of the platform's own alerts. */
@Component({
  selector: 'mlo-dialog-buttons',
  template: `
    <button type="button" (click)="cancelled.emit()">Cancel</button>
    <button type="button" [disabled]="disabled()" (click)="confirmed.emit()">
      {{ isIos ? verb() : 'OK' }}
    </button>
  `,
  host: { class: 'alert-buttons' },
})
export class MarloDialogButtonsComponent {
  /** What the confirming button says on iOS; everywhere else it says "OK". */
  readonly verb = input.required<'Enter' | 'Select'>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly cancelled = output();
  readonly confirmed = output();

  protected readonly isIos = inject(Platform).is('ios');

  /** Escape cancels wherever the focus is. At first the overlay itself has it. */
  constructor() {
    const buttons = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      buttons.closest<HTMLElement>('ion-modal, ion-popover')?.addEventListener('keydown', ({ key }) => {
        if (key === 'Escape') this.cancelled.emit();
      });
    });
  }
}
