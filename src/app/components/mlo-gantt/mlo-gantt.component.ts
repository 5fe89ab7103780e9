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
import { type GanttRow, openRows } from './gantt-row';
import { type DrawnAxis, GanttZoom } from './gantt-zoom';
import { finestUnit, type GanttRange, type Span, spanOf, ticksOf, type TimeUnit, toDays, widthOf } from './time-axis';

/** In pixels, as the style sheet has it. */
const rowHeight = 44;
const widestDay = 150;
/** So far right of the labels today's line comes to stand. */
const todayInset = 80;
/** No window is longer, however the device is turned. */
const sight = Math.max(screen.width, screen.height);

/**
 * Bars along a time axis, in rows that open like a tree. It fills its container and scrolls itself, so the page's content
 * must not. Only what is in sight is drawn.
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
  /** Those of a tree in its order, whether they are open or not. */
  readonly rows = input.required<readonly GanttRow<T>[]>();
  readonly range = input.required<GanttRange>();
  /** What the rows belong to. */
  readonly name = input('');
  /** The ids of the rows whose own rows show. */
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
  private readonly leastDayWidth = computed(() => widthOf(this.span()) / (this.span().to - this.span().from));
  readonly dayWidth = linkedSignal({ source: this.span, computation: () => untracked(this.leastDayWidth) });
  protected readonly zooming = new GanttZoom(this);

  protected readonly openRows = computed(() => openRows(this.rows(), this.open()));
  private readonly top = signal(0);
  private readonly left = signal(0);
  protected readonly first = computed(() => Math.max(0, Math.floor(this.top() / rowHeight) - 4));
  protected readonly shown = computed(() =>
    this.openRows().slice(this.first(), this.first() + Math.ceil(sight / rowHeight) + 8),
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
    this.left.set(Math.floor(this.host.scrollLeft / 200) * 200); // the axis is drawn anew now and then
  }

  dayAt(clientX: number): number {
    return this.span().from + (clientX - this.plotLeft) / this.dayWidth();
  }

  zoom(dayWidth: number, day: number, clientX: number): void {
    this.dayWidth.set(Math.max(this.leastDayWidth(), Math.min(dayWidth, widestDay)));
    this.changes.detectChanges(); // or there is nothing to scroll to yet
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
