import { type AfterContentInit, Component, ElementRef, inject, input, signal, ViewEncapsulation } from '@angular/core';

/**
 * A caption above one of Ionic's controls or a read-only value, with room for a button beside it. Gives the control its
 * accessible name, and text inputs the look of the app's own fields. Those have a `label` and don't need this
 * component.
 */
@Component({
  selector: 'mlo-form-field',
  template: `
    <span class="mlo-label" [attr.aria-hidden]="hasControl()">{{ label() }}</span>
    <ng-content />
  `,
  styles: `
    mlo-form-field {
      display: block;
      min-width: 0;
    }

    /* As high as the boxes of the fields next to it. */
    mlo-form-field > :is(ion-checkbox, ion-toggle) {
      height: 48px;
    }

    /* A second element, such as a button, stands beside the first. */
    mlo-form-field:has(> .mlo-label + * + *) {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 8px;
    }

    mlo-form-field:has(> .mlo-label + * + *) > .mlo-label {
      flex: 1 0 100%;
    }

    mlo-form-field > .mlo-label + * {
      flex: 1;
      min-width: 0;
    }
  `,
  encapsulation: ViewEncapsulation.None, // also lays out the projected control
})
export class MarloFormFieldComponent implements AfterContentInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly label = input.required<string>();

  /** Screen readers then skip the caption, as they read it with the control. */
  protected readonly hasControl = signal(false);

  ngAfterContentInit(): void {
    const control = this.host.querySelector('ion-input, ion-textarea, ion-checkbox, ion-toggle');
    if (!control) return;
    this.hasControl.set(true);
    if (!control.ariaLabel) control.setAttribute('aria-label', this.label());
    if (control.matches('ion-input, ion-textarea')) control.classList.add('mlo-field');
  }
}
