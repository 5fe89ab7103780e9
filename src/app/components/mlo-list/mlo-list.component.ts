import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  ElementRef,
  EnvironmentInjector,
  inject,
  input,
  type OnChanges,
  type OnInit,
  type SimpleChanges,
  type TemplateRef,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import {
  IonContent,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonList,
  IonRefresher,
  IonRefresherContent,
  IonSpinner,
  type RefresherCustomEvent,
} from '@ionic/angular';
import { GrowingList } from '../growing-list';
import { MarloAnimationService } from '../marlo-animation.service';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';
import { RefresherDirective } from '../refresher.directive';
import { pullToRefresh } from '../pull-to-refresh';

/**
 * A page's list, or a message if there are no rows. Place it directly in the page's content; the page renders the rows:
 *
 *     <mlo-list #list [rows]="orders.all()" [hasFailed]="orders.haveFailed()" empty="You have no open Purchase Orders">
 *       @for (order of list.shown(); track order.uuid) { … }
 *     </mlo-list>
 */
@Component({
  selector: 'mlo-list',
  imports: [
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonList,
    IonRefresher,
    IonRefresherContent,
    IonSpinner,
    MarloIconComponent,
    RefresherDirective,
  ],
  templateUrl: './mlo-list.component.html',
  styles: `
    :host {
      display: block;
      max-width: 720px;
      margin-inline: auto;
    }

    ion-list {
      padding: 0;
    }

    :host:has(.mask) {
      height: 100%;
    }
  `,
})
export class MarloListComponent<T> implements OnChanges, OnInit {
  /** Undefined while they are loading: shows a spinner. */
  readonly rows = input.required<readonly T[] | undefined>();
  /** The text below the spinner, if loading may take long. */
  readonly waitingFor = input('');
  /** Shows a message that the rows could not be read. */
  readonly hasFailed = input(false, { transform: booleanAttribute });
  /** The message if there are no rows. */
  readonly empty = input.required<string>();
  /** Refreshes the list when the user pulls it down. */
  readonly refresh = input<() => Promise<void>>();
  /** The user's search and filters. When they change, the list starts again at its first rows. */
  readonly criteria = input<unknown>();

  /** The number of rows to render at first: just enough to fill the tallest screen. */
  readonly first = input(30);

  protected readonly list = new GrowingList(
    computed(() => this.rows() ?? []),
    this.first,
    10,
  );
  /** The first rows, and more as they are scrolled. */
  readonly shown = this.list.shown;
  protected readonly isAwaited = computed(() => !this.rows() && !this.hasFailed());

  private readonly animations = inject(MarloAnimationService);
  private readonly content = inject(IonContent);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(EnvironmentInjector); // also works after the page has been closed
  private readonly place = inject(ViewContainerRef);
  private readonly slidingRows = viewChild(IonList);
  private readonly refresher = viewChild.required<TemplateRef<unknown>>('refresher');
  private scroller?: HTMLElement;

  /** A refresher only works as a direct child of the page's content, so place it next to this element. */
  ngOnInit(): void {
    this.place.createEmbeddedView(this.refresher());
    void this.content.getScrollElement().then(scroller => (this.scroller = scroller));
  }

  /**
   * Starts again after a search. Without scrolling to the top, the list would load more rows at once. Scrolls before the
   * new rows are rendered, since the browser would otherwise lay them out twice.
   */
  ngOnChanges({ criteria }: SimpleChanges): void {
    if (!criteria || criteria.firstChange) return;
    if (this.scroller) this.scroller.scrollTop = 0;
    void this.slidingRows()?.closeSlidingItems();
    this.list.startOver();
  }

  /**
   * Call this when the user expands or collapses the row at this index. The rows below it are then rendered as they are
   * scrolled: there may be thousands of them.
   */
  startOverBelow(index: number): void {
    this.list.startOver(index);
  }

  /** Scrolls to the row with this id, for example after it has been added. */
  showRow(id: string): void {
    this.list.showAll();
    const scroll = () => document.getElementById(id)?.scrollIntoView({ block: 'center', behavior: 'smooth' });
    afterNextRender(scroll, { injector: this.injector });
  }

  /** Jolts the first row, so that the user learns that rows can be swiped. */
  nudgeFirstRow(): void {
    this.animations.nudgeFirstSlidingItem(this.element);
  }

  protected pull(event: RefresherCustomEvent): void {
    void pullToRefresh(event, this.refresh()!);
  }
}
