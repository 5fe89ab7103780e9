import { booleanAttribute, Component, computed, input, ViewEncapsulation } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { IconName } from '../mlo-action-picker/action-picker';
import { FontIconComponent } from './font-icon.component';

/** Icons that have a new name in Ionic. */
const renamed: Record<string, string> = {
  'check-circle': 'checkmark-circle',
  lock: 'lock-closed',
  'times-circle': 'close-circle',
  unlock: 'lock-open',
};

/** Filled icons have a sharp version for Material Design. Outlines and logos don't. */
const hasNoSharpForm = /-(outline|sharp)$|^logo-/;

/**
 * Shows any icon: `['fas', 'trash']` from the icon font, a glyph if the name begins with "g-", otherwise one of
 * Ionic's. Unknown names show nothing.
 */
@Component({
  selector: 'mlo-icon',
  imports: [FontIconComponent, IonIcon],
  templateUrl: './mlo-icon.component.html',
  styleUrl: './mlo-icon.component.css',
  encapsulation: ViewEncapsulation.None, // its size depends on the parent element
  host: {
    '[attr.aria-hidden]': 'label() ? null : true',
    '[attr.aria-label]': 'label()',
    '[attr.role]': 'label() && "img"',
    '[class.more]': 'name() === "more"',
    '[style.color]': 'cssColor()',
  },
})
export class MarloIconComponent {
  readonly name = input<IconName>();
  /** One of the theme's colour names, such as "danger". */
  readonly color = input<string>();
  readonly size = input<string>();
  /** The accessible name, if there is no text next to the icon. */
  readonly label = input<string>();
  /** These three are for icons of the icon font only. */
  readonly spin = input(false, { transform: booleanAttribute });
  readonly fixedWidth = input(false, { transform: booleanAttribute });
  readonly transform = input<string>();

  protected readonly cssColor = computed(() => (this.color()?.trim() ? `var(--ion-color-${this.color()})` : null));

  protected readonly fontName = computed(() => {
    const name = this.name();
    return typeof name === 'string' ? undefined : name;
  });

  protected readonly glyphClass = computed(() => {
    const name = this.name();
    if (typeof name !== 'string' || !name.startsWith('g-')) return undefined;
    return `glyphicons glyphicons-${name.slice(2)} ${this.color() ?? ''}`.trim();
  });

  protected readonly ionicName = computed(() => {
    const name = this.name();
    if (typeof name !== 'string' || !name) return undefined;
    if (name === 'more') return { ios: 'ellipsis-horizontal', md: 'ellipsis-vertical-sharp' };
    const ios = renamed[name] ?? name;
    return { ios, md: hasNoSharpForm.test(ios) ? ios : `${ios}-sharp` };
  });
}
