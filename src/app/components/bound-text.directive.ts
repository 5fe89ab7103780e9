import { Directive, effect, ElementRef, inject, model } from '@angular/core';

/** Two-way binding for Ionic's text fields: `<ion-input [(mloText)]="reference" />`. */
@Directive({
  selector: 'ion-input[mloText], ion-textarea[mloText]',
  host: { '(ionInput)': 'mloText.set($any($event).detail.value ?? "")' },
})
export class BoundTextDirective {
  readonly mloText = model.required<string>();

  constructor() {
    const box = inject<ElementRef<HTMLIonInputElement | HTMLIonTextareaElement>>(ElementRef).nativeElement;
    effect(() => (box.value = this.mloText()));
  }
}
