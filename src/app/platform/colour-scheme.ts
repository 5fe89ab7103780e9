import { Service } from '@angular/core';

/** The system's preference for dark or light. */
@Service()
export class ColourScheme {
  private readonly query = matchMedia('(prefers-color-scheme: dark)');

  prefersDark(): boolean {
    return this.query.matches;
  }

  onChange(listener: () => void): void {
    this.query.addEventListener('change', listener);
  }
}
