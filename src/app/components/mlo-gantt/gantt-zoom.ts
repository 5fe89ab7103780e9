import { signal } from '@angular/core';
import type { Span } from './time-axis';

/** What zooming needs to know and change about the time axis. */
export interface DrawnAxis {
  readonly dayWidth: () => number;
  /** The day at this position on the screen. */
  dayAt(clientX: number): number;
  /** Sets the width of a day, and scrolls so that `day` is at this position on the screen. */
  zoom(dayWidth: number, day: number, clientX: number): void;
  /** Zooms in on a span. */
  show(span: Span): void;
}

/** In pixels. A narrower selection counts as an accidental movement. */
const tolerance = 10;

/** Zooms the time axis of a timeline with two fingers, a trackpad or a mouse. */
export class GanttZoom {
  /** The span that the user is selecting with the mouse. */
  readonly selected = signal<Span | undefined>(undefined);
  private pinched = { day: 0, dayWidthPerPixel: 0 };
  private start = 0;

  constructor(private readonly axis: DrawnAxis) {}

  pinch(event: TouchEvent): void {
    const [a, b] = event.touches;
    if (!a || !b) return;
    if (event.cancelable) event.preventDefault(); // two fingers would scroll as well
    const middle = (a.clientX + b.clientX) / 2;
    const distance = Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);
    if (event.type === 'touchstart')
      this.pinched = { day: this.axis.dayAt(middle), dayWidthPerPixel: this.axis.dayWidth() / distance };
    else this.axis.zoom(distance * this.pinched.dayWidthPerPixel, this.pinched.day, middle);
  }

  /** Trackpads report pinches as wheel events with the control key pressed. */
  wheel(event: WheelEvent): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    const { clientX, deltaY } = event;
    this.axis.zoom(this.axis.dayWidth() * 2 ** (-deltaY / 100), this.axis.dayAt(clientX), clientX);
  }

  beginSelection({ pointerType, button, target, clientX }: PointerEvent): void {
    if (pointerType !== 'mouse' || button !== 0 || (target as Element).closest('button')) return;
    this.start = this.axis.dayAt(clientX);
    this.selected.set({ from: this.start, to: this.start });
  }

  moveSelection({ clientX }: PointerEvent): void {
    if (!this.selected()) return;
    const day = this.axis.dayAt(clientX);
    this.selected.set({ from: Math.min(day, this.start), to: Math.max(day, this.start) });
  }

  endSelection(): void {
    const span = this.selected();
    this.selected.set(undefined);
    if (span && (span.to - span.from) * this.axis.dayWidth() > tolerance) this.axis.show(span);
  }
}
