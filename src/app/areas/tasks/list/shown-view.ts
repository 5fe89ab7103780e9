type TaskView = 'list' | 'gantt';

export interface ShownView {
  readonly view: TaskView;
  /** Whether to return to the list when the device is turned back to portrait. */
  readonly wasOnList: boolean;
  readonly isLandscape: boolean;
}

/** Landscape always shows the timeline. Back in portrait, the list returns if it was shown before. */
export function afterRotation({ view, wasOnList }: ShownView, isLandscape: boolean): ShownView {
  if (isLandscape) return { view: 'gantt', wasOnList: view === 'list', isLandscape };
  return { view: wasOnList ? 'list' : view, wasOnList: false, isLandscape };
}
