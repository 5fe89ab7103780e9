import { Component, computed, input } from '@angular/core';
import { ToastMode } from '../../infrastructure/enums/toast-mode';

/** Each kind's sign inside the ring: a tick, a cross, "!" and "i". */
const signs: Record<ToastMode, { name: string; path: string }> = {
  [ToastMode.success]: { name: 'success', path: 'M17 29l8 8 15-17' },
  [ToastMode.error]: { name: 'error', path: 'M19 19l18 18M37 19l-18 18' },
  [ToastMode.warning]: { name: 'warning', path: 'M28 15v16M28 40v.1' },
  [ToastMode.info]: { name: 'info', path: 'M28 16v.1M28 25v16' },
};

@Component({
  selector: 'app-toast-icon',
  template: `
    <svg [class]="sign().name" viewBox="0 0 56 56" aria-hidden="true">
      <circle class="ground" cx="28" cy="28" r="26" />
      <circle class="ring" cx="28" cy="28" r="26" pathLength="1" />
      <path class="sign" [attr.d]="sign().path" pathLength="1" />
    </svg>
  `,
  styleUrl: './toast-icon.component.css',
})
export class ToastIconComponent {
  readonly mode = input.required<ToastMode>();
  protected readonly sign = computed(() => signs[this.mode()]);
}
