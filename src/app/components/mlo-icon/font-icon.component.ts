import { Component, computed, input } from '@angular/core';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { findFontIcon } from './font-icons';

/** An icon of the icon font. Don't use it directly: `mlo-icon` loads it on demand. */
@Component({
  selector: 'mlo-font-icon',
  imports: [FaIconComponent],
  template: `
    @if (icon(); as icon) {
      <fa-icon
        [icon]="icon"
        [animation]="spin() ? 'spin' : undefined"
        [transform]="transform()"
        [style.--fa-width]="fixedWidth() ? null : 'auto'"
      />
    }
  `,
})
export class FontIconComponent {
  readonly name = input.required<readonly [prefix: string, name: string]>();
  readonly spin = input(false);
  readonly fixedWidth = input(false);
  readonly transform = input<string>();

  /** Undefined for unknown names. The package would throw an error. */
  protected readonly icon = computed(() => findFontIcon(this.name()));
}
