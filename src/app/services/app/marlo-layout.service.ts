import { computed, effect, inject, Service, signal } from '@angular/core';
import { ColourScheme } from '../../platform/colour-scheme';
import { MarloAppService } from './marlo-app.service';

/** Applies the light or dark theme, as the settings and the system call for. */
@Service()
export class MarloLayoutService {
  private readonly app = inject(MarloAppService);
  private readonly colourScheme = inject(ColourScheme);

  private readonly systemIsDark = signal(this.colourScheme.prefersDark());
  readonly isDark = computed(() => {
    const { useSystemTheme, preferDarkMode } = this.app.appSettings();
    return useSystemTheme ? this.systemIsDark() : preferDarkMode;
  });
  readonly logoPath = computed(() => `./assets/img/brimley-${this.isDark() ? 'dark' : 'light'}.png`);

  constructor() {
    this.colourScheme.onChange(() => this.systemIsDark.set(this.colourScheme.prefersDark()));
    effect(() => {
      document.body.classList.toggle('dark', this.isDark());
      document.documentElement.classList.toggle('ion-palette-dark', this.isDark()); // where Ionic looks for it
    });
  }
}
