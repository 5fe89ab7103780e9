import { Component, inject } from '@angular/core';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloPopoverService } from '../../../services/overlays/marlo-popover.service';
import { ColourKeyPage } from './colour-key.page';

/** A button that opens the colour key. */
@Component({
  selector: 'app-colour-key-hint',
  imports: [MarloIconComponent],
  template: `
    <button type="button" class="mlo-field" (click)="showColourKey()">
      <mlo-icon name="key" color="medium" />
      (Tap For Colour Key)
    </button>
  `,
  styles: `
    :host {
      flex: 0 1 10.75rem;
    }

    button {
      padding-inline: 8px;
      font-size: var(--mlo-text-small);
    }
  `,
})
export class ColourKeyHintComponent {
  private readonly popovers = inject(MarloPopoverService);

  protected async showColourKey(): Promise<void> {
    const popover = await this.popovers.create({
      component: ColourKeyPage,
      backdropDismiss: true,
      htmlAttributes: { 'aria-label': 'Colour Key' },
    });
    await popover.present();
  }
}
