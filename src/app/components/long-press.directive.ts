import { Directive, ElementRef, inject, output } from '@angular/core';

const holdTime = 500;
/** In pixels: a finger is never completely still. */
const tolerance = 10;

/** Emits after a long press, or when the space bar is pressed. Suppresses the click that ends a long press. */
@Directive({
  selector: '[mloLongPress]',
  host: {
    '(pointerdown)': 'begin($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'end()',
    '(pointercancel)': 'end()',
    '(pointerleave)': 'end()',
    '(contextmenu)': '$event.preventDefault()',
    '(keyup.space)': '$event.preventDefault(); mloLongPress.emit()',
  },
})
export class LongPressDirective {
  readonly mloLongPress = output();

  private timer?: ReturnType<typeof setTimeout>;
  private start = { x: 0, y: 0 };
  private wasLong = false;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    element.addEventListener('click', event => this.wasLong && event.stopImmediatePropagation(), { capture: true });
  }

  protected begin({ x, y }: PointerEvent): void {
    this.end(); // a second finger has touched the element
    this.wasLong = false;
    this.start = { x, y };
    this.timer = setTimeout(() => {
      this.wasLong = true;
      this.mloLongPress.emit();
    }, holdTime);
  }

  protected move({ x, y }: PointerEvent): void {
    if (Math.hypot(x - this.start.x, y - this.start.y) > tolerance) this.end();
  }

  protected end(): void {
    clearTimeout(this.timer);
  }
}
