import { booleanAttribute, Component, computed, input, ViewEncapsulation } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { IconName } from '../mlo-action-picker/action-picker';
import { FontIconComponent } from './font-icon.component';

/** Names that the toolkit's icon set has changed since. */
const renamed: Record<string, string> = {
  'check-circle': 'checkmark-circle',
  lock: 'lock-closed',
  'times-circle': 'close-circle',
  unlock: 'lock-open',
};

/** The filled icons have a sharp sister for the Material look; outlines and logos have none. */
const hasNoSharpForm = /-(outline|sharp)$|^logo-/;

/**
 * Draws every icon of the app. A name such as `['fas', 'trash']` is one of the icon font, one that begins with "g-" a
 * glyph, any other the toolkit's own icon. An unknown name draws nothing.
 */
@Component({
  selector: 'mlo-icon',
  imports: [FontIconComponent, IonIcon],
  templateUrl: './mlo-icon.component.html',
  styleUrl: './mlo-icon.component.css',
  encapsulation: ViewEncapsulation.None, // its size depends on what it stands in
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
  /** What it says, where no text beside it says so. */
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

  protected readonly toolkitName = computed(() => {
    const name = this.name();
    if (typeof name !== 'string' || !name) return undefined;
    if (name === 'more') return { ios: 'ellipsis-horizontal', md: 'ellipsis-vertical-sharp' };
    const ios = renamed[name] ?? name;
    return { ios, md: hasNoSharpForm.test(ios) ? ios : `${ios}-sharp` };
  });
}
