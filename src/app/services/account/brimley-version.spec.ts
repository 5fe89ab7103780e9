import { BrimleyVersion, isVersionXGreaterThanOrEqualToVersionY } from './brimley-version';

const none = NaN;

it.each([
  ['27.1.35', [27, 1, 35]],
  ['27.1', [27, 1, 0]],
  ['27.1.35.4', [27, 1, 35]],
  ['27.1.', [27, 1, 0]],
  ['027.01.035', [27, 1, 35]],
  ['27.1.35-beta', [27, 1, 35]],
  ['27', [27, none, 0]],
  ['x27.1.0', [none, 1, 0]],
  ['', [none, none, 0]],
])('reads "%s" as %j', (version, parts) => {
  const { major, minor, revision } = BrimleyVersion.fromVersionString(version);
  expect([major, minor, revision]).toEqual(parts);
});

it.each([
  ['26.5.22', '26.5.22', true],
  ['26.5.21', '26.5.22', false],
  ['26.6.0', '26.5.22', true],
  ['26.4.99', '26.5.22', false],
  ['27.0.0', '26.5.22', true],
  ['25.9.99', '26.5.22', false],
  ['26', '26.5.22', true],
  ['26.5.x', '26.5.22', true],
  ['x', '26.5.22', true],
])('%s is at least %s: %s', (x, y, atLeast) => {
  const [version, minimum] = [x, y].map(text => BrimleyVersion.fromVersionString(text));
  expect(isVersionXGreaterThanOrEqualToVersionY(version!, minimum!)).toBe(atLeast);
});
