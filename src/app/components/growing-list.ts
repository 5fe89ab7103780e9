import { computed, type Signal, signal } from '@angular/core';
import type { InfiniteScrollCustomEvent } from '@ionic/angular';

/** Shows the first rows of a list, and adds more as the user scrolls. Rendering thousands at once takes seconds. */
export class GrowingList<T> {
  private readonly added = signal(0);
  private readonly count = computed(() => this.first() + this.added());
  readonly shown = computed(() => this.rows().slice(0, this.count()));
  readonly isComplete = computed(() => this.count() >= this.rows().length);

  constructor(
    private readonly rows: Signal<readonly T[]>,
    private readonly first = () => 50,
    private readonly more = 50,
  ) {}

  /** For `ionInfinite`. */
  showMore({ target }: InfiniteScrollCustomEvent): void {
    this.added.update(added => added + this.more);
    void target.complete();
  }

  /** Includes rows that are added later. */
  showAll(): void {
    this.added.set(Infinity);
  }

  /** Shows only the first rows again, or only the first ones below this index. */
  startOver(below = 0): void {
    this.added.set(below);
  }
}
