import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { ToastMode } from '../../infrastructure/enums/toast-mode';
import { asHtml, type Html, htmlAsText } from '../../infrastructure/utils/html';
import { Clipboard } from '../../platform/clipboard';
import { ToastIconComponent } from './toast-icon.component';

export interface ToastDismissal {
  copied?: boolean;
}

@Component({
  selector: 'app-toast',
  imports: [ToastIconComponent],
  host: { role: 'alertdialog', '[attr.aria-label]': 'message()', '[attr.aria-describedby]': 'detailsId' },
  template: `
    <h2 class="mlo-dialog-title">{{ message() }}</h2>
    <div class="message">
      <app-toast-icon [mode]="mode()" />
      @if (details()) {
        <p [id]="detailsId" [innerHTML]="markup()"></p>
      }
    </div>
    <div class="alert-buttons">
      @if (mode() === ToastMode.error) {
        <button type="button" (click)="copy()">Copy</button>
      }
      <button type="button" (click)="dismiss()">Close</button>
    </div>
  `,
  styleUrl: './marlo-toast.component.css',
})
export class MarloToastComponent {
  private static count = 0;

  readonly mode = input.required<ToastMode>();
  /** The title. */
  readonly message = input.required<string>();
  readonly details = input<Html | string>();

  protected readonly ToastMode = ToastMode;
  protected readonly detailsId = `toast-${++MarloToastComponent.count}`;
  protected readonly markup = computed(() => String(asHtml(this.details() ?? '')));

  private readonly clipboard = inject(Clipboard);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  async copy(): Promise<void> {
    const details = this.details();
    if (!details) return;
    try {
      await this.clipboard.copy(typeof details === 'string' ? details : htmlAsText(details));
    } catch {
      return; // the card stays open, so that the details can still be read
    }
    this.dismiss({ copied: true });
  }

  dismiss(outcome: ToastDismissal = {}): void {
    void this.element.closest('ion-popover')?.dismiss(outcome);
  }
}
