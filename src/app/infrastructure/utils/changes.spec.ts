import { differ } from './changes';

it.each([
  [{ lines: [{ quantity: 1 }] }, { lines: [{ quantity: 1 }] }, false],
  [{ lines: [{ quantity: 1 }] }, { lines: [{ quantity: 2 }] }, true],
  [{ lines: [1] }, { lines: [1, 2] }, true],
  [{ note: null }, { note: {} }, true],
  [{ note: '' }, { note: null }, true],
  [{ note: undefined }, {}, false],
])('%j and %j differ: %s', (record, other, isDifferent) => {
  expect([differ(record, other), differ(other, record)]).toEqual([isDifferent, isDifferent]);
});
