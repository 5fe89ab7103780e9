import { signal } from '@angular/core';
import type { Span } from './time-axis';

/** The time axis as it is drawn. */
export interface DrawnAxis {
  readonly dayWidth: () => number;
  /** The day at a place of the screen. */
  dayAt(clientX: number): number;
  /** Makes days so wide, and puts one of them at a place of the screen. */
  zoom(dayWidth: number, day: number, clientX: number): void;
  /** Lets a span fill the screen. */
  show(span: Span): void;
}

/** In pixels. What is selected must be wider, or it was a hand that shook. */
const tolerance = 10;

/** Two fingers, a trackpad or a mouse that zoom the time axis of a timeline. */
export class GanttZoom {
  /** What the mouse is being dragged across. */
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

  /** A trackpad reports its pinches as a wheel turned with the control key. */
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
