import { computed, inject, Service, signal } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { getCssVariable } from '../../infrastructure/utils/colours';
import { ColourScheme } from '../../platform/colour-scheme';
import { StatusBar } from '../../platform/status-bar';
import { MarloAppService } from './marlo-app.service';

/** The light and dark themes. */
@Service()
export class MarloLayoutService {
  private readonly app = inject(MarloAppService);
  private readonly colourScheme = inject(ColourScheme);
  private readonly platform = inject(Platform);
  private readonly statusBar = inject(StatusBar);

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
    if (!this.platform.is('ios')) this.colourStatusBar();
  }

  private colourStatusBar(): void {
    void this.statusBar.setBackground(getCssVariable('--mlo-status-bar'));
  }
}
