import { Directive, effect, ElementRef, inject, model } from '@angular/core';

/** How long the keyboard can take to open, in milliseconds. Until then, some users tap the field again. */
const keyboardDelay = 1000;

/**
 * Two-way binding of a number to an `ion-input`; an empty field is null. Leaves unfinished input such as "-" or "1."
 * alone. The field has the type "number" because some decimal keyboards lack a minus key.
 */
@Directive({
  selector: 'ion-input[mloNumber]',
  host: {
    type: 'number',
    step: 'any',
    '(ionInput)': 'read($any($event).detail.value)',
    '(ionFocus)': 'selectAll()',
    '(mousedown)': 'keepSelection($event)', // would place the cursor if the tap is outside the selection
    '(mouseup)': 'keepSelection($event)', // would place it if the tap is inside
    '(ionBlur)': 'tidyUp()',
  },
})
export class BoundNumberDirective {
  readonly mloNumber = model.required<number | null>();

  private readonly box = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
  /** The number that the field shows. */
  private typed: number | null = null;
  private focusedAt = 0;

  constructor() {
    effect(() => {
      const number = this.mloNumber();
      if (number === this.typed) return;
      this.typed = number;
      this.box.value = number;
    });
  }

  protected read(text: string | number | null | undefined): void {
    this.typed = numberIn(text);
    this.mloNumber.set(this.typed);
  }

  /**
   * Selects the old value on focus, so that typing replaces it: with the cursor before a 0, typing 8 would give 80.
   * Must happen at once, or it would select what has just been typed. Does nothing if the focus has moved on: a closing
   * list takes it back, and the two would compete for it endlessly.
   */
  protected selectAll(): void {
    this.focusedAt = performance.now();
    this.focusedInput()?.select();
  }

  /**
   * Keeps a second tap from placing the cursor next to the old value, which typing must replace. Later taps may do so.
   */
  protected keepSelection(tap: Event): void {
    if (this.focusedInput() && performance.now() - this.focusedAt < keyboardDelay) tap.preventDefault();
  }

  private focusedInput(): HTMLInputElement | undefined {
    const focused = document.activeElement;
    return focused instanceof HTMLInputElement && this.box.contains(focused) ? focused : undefined;
  }

  /** Clears text that is not a valid number. */
  protected async tidyUp(): Promise<void> {
    const input = await this.box.getInputElement();
    if (input.validity.badInput) input.value = '';
  }
}

function numberIn(text: string | number | null | undefined): number | null {
  const number = parseFloat(String(text));
  return isNaN(number) ? null : number;
}
