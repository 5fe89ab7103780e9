import { Component, ElementRef, inject } from '@angular/core';
import { IonButton, Platform } from '@ionic/angular';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';

/** A toolbar button that closes the modal without a result. */
@Component({
  selector: 'mlo-close-button',
  imports: [IonButton, MarloIconComponent],
  template: `
    <ion-button aria-label="Close" (click)="close()">
      @if (isIos) {
        Close
      } @else {
        <mlo-icon slot="icon-only" name="close" />
      }
    </ion-button>
  `,
})
export class MarloCloseButtonComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly isIos = inject(Platform).is('ios');

  protected close(): void {
    void this.element.closest('ion-modal')?.dismiss();
  }
}
