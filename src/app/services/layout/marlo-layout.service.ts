import { Service, type Signal, signal } from '@angular/core';

@Service()
export class MarloLayoutService {
  readonly isDark: Signal<boolean> = signal(false);
  readonly logoPath: Signal<string> = signal('./assets/img/brimley-light.png');

  /** Applies the theme that the settings and the system call for. */
  toggleDarkTheme(): void {
    throw new Error('Not built yet');
  }
}
