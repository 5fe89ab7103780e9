import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDiaryService } from '../entry/marlo-diary.service';
import { relevantDay } from '../entry/schedule-day';
import { heightOf, placeDays } from './day-positions';

/** The longer side of the screen, so that it fits any orientation. In rem, like all heights here. */
const screenful = Math.max(screen.width, screen.height) / 16;
/** How far beyond the screen days are rendered, and after how much scrolling that is updated. */
const [margin, step] = [50, 10];

/** The entries day by day. A virtual list: only the days near the viewport are rendered. */
@Component({
  selector: 'mlo-event-schedule',
  imports: [MarloIconComponent, MloDatePipe],
  host: { class: 'ion-content-scroll-host', '(scroll)': 'look()' },
  templateUrl: './event-schedule.component.html',
  styleUrl: './event-schedule.component.css',
})
export class MarloEventScheduleComponent {
  protected readonly diary = inject(MarloDiaryService);
  private readonly company = inject(MarloCompanyService).currentCompany;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly showsAddress = computed(() => this.company()?.showAddressOnTasks ?? false);
  protected readonly heightOf = heightOf;
  protected readonly days = computed(() => placeDays(this.diary.days(), this.showsAddress()));

  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  /** The scroll position in rem, and the size of a rem when it was measured. */
  private scrollPosition = { top: 0, rem: this.rem() };
  private readonly scrolled = signal<number | undefined>(undefined);
  protected readonly shown = computed(() => {
    const here = this.scrolled() ?? untracked(() => this.relevant())?.top ?? 0;
    return this.days().filter(({ top, bottom }) => bottom > here - margin && top < here + screenful + margin);
  });

  constructor() {
    afterRenderEffect(() => {
      this.diary.activeEntry();
      untracked(() => this.scrollToActiveEntry());
    });
    afterNextRender(() => new ResizeObserver(() => this.restoreScrollPosition()).observe(this.list().nativeElement));
  }

  /** Scrolls to the day of the active entry, else to today or the next day with entries. */
  showRelevantDay(): void {
    const day = this.relevant();
    if (day) this.host.scrollTo({ top: day.top * this.rem(), behavior: 'instant' });
  }

  /** Scrolls to the active entry if its day is out of view, as it can be when a notification has activated it. */
  private scrollToActiveEntry(): void {
    const day = this.relevant();
    if (!day || !this.diary.activeEntry()) return;
    const [top, height] = [this.host.scrollTop / this.rem(), this.host.clientHeight / this.rem()];
    if (day.bottom <= top || day.top >= top + height) this.showRelevantDay();
  }

  private relevant() {
    return relevantDay(this.days(), this.diary.activeEntry());
  }

  protected look(): void {
    const rem = this.rem();
    this.scrollPosition = { top: this.host.scrollTop / rem, rem };
    this.scrolled.set(Math.round(this.scrollPosition.top / step) * step);
  }

  /** Shows the same entries again after the device's font size has changed. */
  private restoreScrollPosition(): void {
    const rem = this.rem();
    if (rem !== this.scrollPosition.rem) this.host.scrollTop = this.scrollPosition.top * rem;
  }

  /** One rem in pixels, which depends on the device's font size. */
  private rem(): number {
    return parseFloat(getComputedStyle(document.documentElement).fontSize);
  }
}
