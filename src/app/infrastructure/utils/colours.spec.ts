import { getContrastingTextColor } from './colours';

it.each([
  ['#959595', 'white'],
  ['#969696', 'black'],
  ['#ffff00', 'black'],
  ['rgba(255, 255, 255, 0.5)', 'white'],
])('on %s text is %s', (background, text) => {
  // The test environment has no canvas. A real one would return these colours unchanged.
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({} as never);
  expect(getContrastingTextColor(background)).toBe(text);
});
