import { computed, inject, Service, signal } from '@angular/core';
import { ColourScheme } from '../../platform/colour-scheme';
import { MarloAppService } from './marlo-app.service';

/** The light and dark themes. */
@Service()
export class MarloLayoutService {
  private readonly app = inject(MarloAppService);
  private readonly colourScheme = inject(ColourScheme);

  private readonly dark = signal(false);
  readonly isDark = this.dark.asReadonly();
  readonly logoPath = computed(() => `./assets/img/brimley-${this.isDark() ? 'dark' : 'light'}.png`);

  constructor() {
    this.colourScheme.onChange(() => this.toggleDarkTheme());
  }

  /** Applies the theme that the settings and the system call for. */
  toggleDarkTheme(): void {
    const { useSystemTheme, preferDarkMode } = this.app.appSettings();
    const dark = useSystemTheme ? this.colourScheme.prefersDark() : preferDarkMode;
    this.dark.set(dark);
    document.body.classList.toggle('dark', dark);
    document.documentElement.classList.toggle('ion-palette-dark', dark); // where Ionic looks for it
  }
}
