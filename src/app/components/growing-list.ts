import { computed, type Signal, signal } from '@angular/core';
import type { InfiniteScrollCustomEvent } from '@ionic/angular';

const pageSize = 50;

/** The first rows of a list, and more whenever the user gets to their end: to draw thousands at once takes seconds. */
export class GrowingList<T> {
  private readonly count = signal(pageSize);
  readonly shown = computed(() => this.rows().slice(0, this.count()));
  readonly isComplete = computed(() => this.count() >= this.rows().length);

  constructor(private readonly rows: Signal<readonly T[]>) {}

  /** For `ionInfinite`. */
  showMore({ target }: InfiniteScrollCustomEvent): void {
    this.count.update(count => count + pageSize);
    void target.complete();
  }

  startOver(): void {
    this.count.set(pageSize);
  }
}
