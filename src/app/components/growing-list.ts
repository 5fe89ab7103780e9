import { computed, type Signal, signal, type WritableSignal } from '@angular/core';
import type { InfiniteScrollCustomEvent } from '@ionic/angular';

/** The first rows of a list, and more whenever the user gets to their end: to draw thousands at once takes seconds. */
export class GrowingList<T> {
  private readonly count: WritableSignal<number>;
  readonly shown = computed(() => this.rows().slice(0, this.count()));
  readonly isComplete = computed(() => this.count() >= this.rows().length);

  constructor(
    private readonly rows: Signal<readonly T[]>,
    private readonly first = 50,
    private readonly more = first,
  ) {
    this.count = signal(first);
  }

  /** For `ionInfinite`. */
  showMore({ target }: InfiniteScrollCustomEvent): void {
    this.count.update(count => count + this.more);
    void target.complete();
  }

  /** Also those to come. */
  showAll(): void {
    this.count.set(Infinity);
  }

  startOver(): void {
    this.count.set(this.first);
  }
}
