import { afterRotation } from './shown-view';

it.each([
  ['list', 'list'],
  ['gantt', 'gantt'],
] as const)('shows the timeline in landscape orientation, and the %s again in portrait', (view, shown) => {
  const across = afterRotation({ view, wasOnList: true, isLandscape: false }, true);
  expect(across.view).toBe('gantt');
  expect(afterRotation(across, false).view).toBe(shown);
});
