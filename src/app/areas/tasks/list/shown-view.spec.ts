import { turned } from './shown-view';

it.each([
  ['list', 'list'],
  ['gantt', 'gantt'],
] as const)('shows the timeline in landscape orientation, and the %s again in portrait', (view, shown) => {
  const across = turned({ view, wasOnList: true, isLandscape: false }, true);
  expect(across.view).toBe('gantt');
  expect(turned(across, false).view).toBe(shown);
});
