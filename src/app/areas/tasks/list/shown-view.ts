export type TaskView = 'list' | 'gantt';

export interface ShownView {
  readonly view: TaskView;
  /** Turning the device upright leads back to the list. */
  readonly wasOnList: boolean;
  readonly isLandscape: boolean;
}

/** A wide screen always has the timeline; the list comes back with the upright one, if it was there before. */
export function turned({ view, wasOnList }: ShownView, isLandscape: boolean): ShownView {
  if (isLandscape) return { view: 'gantt', wasOnList: view === 'list', isLandscape };
  return { view: wasOnList ? 'list' : view, wasOnList: false, isLandscape };
}
