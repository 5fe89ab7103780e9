import { cropToFill, reducedSize } from './picture-size';

it.each([
  { picture: [4032, 3024], frame: [1920, 1080], crop: [0, 378, 4032, 2268] },
  { picture: [3024, 4032], frame: [1080, 1920], crop: [378, 0, 2268, 4032] },
  { picture: [3000, 3000], frame: [1080, 1080], crop: [0, 0, 3000, 3000] },
  { picture: [2560, 1440], frame: [1920, 1080], crop: [0, 0, 2560, 1440] },
  { picture: [2000, 900], frame: [1920, 1080], crop: [200, 0, 1600, 900] },
])('crops $picture to the middle at $frame', ({ picture: [width, height], frame, crop }) => {
  const picture = { width: width!, height: height! };
  const reduced = reducedSize(picture)!;
  expect([reduced.width, reduced.height]).toEqual(frame);
  const { x, y, width: w, height: h } = cropToFill(picture, reduced);
  expect([x, y, w, h]).toEqual(crop.map(value => expect.closeTo(value, 6) as number));
});

it.each([
  [1920, 1080],
  [1080, 1920],
  [1080, 1080],
  [1000, 800],
])('does not resize %i × %i', (width, height) => {
  expect(reducedSize({ width, height })).toBeNull();
});
