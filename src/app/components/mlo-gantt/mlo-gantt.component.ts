import {
  afterRenderEffect,
  ChangeDetectorRef,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { formatDate } from '../../infrastructure/utils/dates';
import { type GanttRow, visibleRows } from './gantt-row';
import { type DrawnAxis, GanttZoom } from './gantt-zoom';
import { finestUnit, type GanttRange, type Span, spanOf, ticksOf, type TimeUnit, toDays, widthOf } from './time-axis';

/** In pixels. Must match the style sheet. */
const rowHeight = 44;
const maxDayWidth = 150;
/** Distance between the labels and the line that marks today, in pixels. */
const todayInset = 80;
/** The maximum width and height of the viewport, in any orientation. */
const sight = Math.max(screen.width, screen.height);

/**
 * A Gantt chart with expandable rows. It fills its container and scrolls by itself, so turn scrolling off in the page's
 * content. Only the visible part is rendered.
 */
@Component({
  selector: 'mlo-gantt',
  templateUrl: './mlo-gantt.component.html',
  styleUrl: './mlo-gantt.component.css',
  host: {
    class: 'ion-content-scroll-host',
    '(scroll)': 'look()',
    '(touchstart)': 'zooming.pinch($event)',
    '(touchmove)': 'zooming.pinch($event)',
    '(wheel)': 'zooming.wheel($event)',
    '(pointerdown)': 'zooming.beginSelection($event)',
    '(pointermove)': 'zooming.moveSelection($event)',
    '(pointerup)': 'zooming.endSelection()',
    '(pointerleave)': 'zooming.endSelection()',
  },
})
export class MarloGanttComponent<T> implements DrawnAxis {
  /** All rows in tree order, including collapsed ones. */
  readonly rows = input.required<readonly GanttRow<T>[]>();
  readonly range = input.required<GanttRange>();
  /** The title above the labels. */
  readonly name = input('');
  /** The ids of the expanded rows. */
  readonly open = model<ReadonlySet<string>>(new Set());
  readonly tapped = output<T>();

  private readonly changes = inject(ChangeDetectorRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly plot = viewChild.required<ElementRef<HTMLElement>>('plot');

  private readonly now = new Date();
  protected readonly today = toDays(this.now);
  protected readonly todayText = formatDate(this.now, 'EEE, d MMM y');

  protected readonly span = computed(() => spanOf(this.range(), this.rows(), this.today), {
    equal: (a, b) => a.from === b.from && a.to === b.to,
  });
  private readonly minDayWidth = computed(() => widthOf(this.span()) / (this.span().to - this.span().from));
  readonly dayWidth = linkedSignal({ source: this.span, computation: () => untracked(this.minDayWidth) });
  protected readonly zooming = new GanttZoom(this);

  protected readonly visibleRows = computed(() => visibleRows(this.rows(), this.open()));
  private readonly top = signal(0);
  private readonly left = signal(0);
  protected readonly first = computed(() => Math.max(0, Math.floor(this.top() / rowHeight) - 4));
  protected readonly shown = computed(() =>
    this.visibleRows().slice(this.first(), this.first() + Math.ceil(sight / rowHeight) + 8),
  );

  private readonly unit = computed(() => finestUnit(this.dayWidth()));
  protected readonly ticks = computed(() => this.ticksInSight(this.unit()));
  protected readonly ticksAbove = computed(() => this.ticksInSight(this.unit() === 'day' ? 'week' : 'year'));

  constructor() {
    afterRenderEffect(() => {
      this.span();
      untracked(() => this.scrollToToday());
    });
  }

  /** Pixels from the beginning of the axis. */
  protected x(day: number): number {
    return (day - this.span().from) * this.dayWidth();
  }

  protected toggle({ id }: GanttRow<T>): void {
    this.open.update(open => (open.has(id) ? new Set([...open].filter(other => other !== id)) : new Set(open).add(id)));
  }

  protected look(): void {
    this.top.set(this.host.scrollTop);
    this.left.set(Math.floor(this.host.scrollLeft / 200) * 200); // rounded, to render the axis less often
  }

  dayAt(clientX: number): number {
    return this.span().from + (clientX - this.plotLeft) / this.dayWidth();
  }

  zoom(dayWidth: number, day: number, clientX: number): void {
    this.dayWidth.set(Math.max(this.minDayWidth(), Math.min(dayWidth, maxDayWidth)));
    this.changes.detectChanges(); // the new width must be rendered before scrolling
    this.host.scrollLeft += (day - this.dayAt(clientX)) * this.dayWidth();
  }

  show({ from, to }: Span): void {
    const labels = this.plot().nativeElement.offsetLeft;
    const left = this.host.getBoundingClientRect().left + labels;
    this.zoom((this.host.clientWidth - labels) / (to - from), from, left);
  }

  private get plotLeft(): number {
    return this.plot().nativeElement.getBoundingClientRect().left;
  }

  private scrollToToday(): void {
    const behavior = this.host.scrollLeft ? 'smooth' : 'instant';
    this.host.scrollTo({ left: this.x(this.today) - todayInset, behavior });
  }

  private ticksInSight(unit: TimeUnit) {
    const { from, to } = this.span();
    const dayAt = (x: number) => Math.max(from, Math.min(from + x / this.dayWidth(), to));
    return ticksOf(unit, { from: dayAt(this.left() - 200), to: dayAt(this.left() + sight + 400) });
  }
}
