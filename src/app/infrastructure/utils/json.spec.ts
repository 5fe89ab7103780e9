import { parseInSteps } from './json';

const entry = { texts: ['a "[,]" \\', '\\"', 'Zoë\n'], deep: [{ list: [1, [2.5], {}] }], none: null };

it.each<[string, object]>([
  ['an empty object', {}],
  ['short lists among other values', { a: 1, first: [entry, entry], b: { c: [1, 2], d: ',' }, second: [], last: [0] }],
  [
    'a list that takes many steps',
    { before: 'x', list: Array.from({ length: 5000 }, (_, id) => ({ id, ...entry })), after: [1] },
  ],
])('reads %s', async (_, value) => {
  expect(await parseInSteps(JSON.stringify(value))).toEqual(value);
  expect(await parseInSteps(JSON.stringify(value, null, 1))).toEqual(value);
});

it.each(['', '{"a":[1,2', '{"a":[1 2]}', '{"a":"', '{"a":[{]}', '<html>'])('rejects %j', async text => {
  await expect(parseInSteps(text)).rejects.toThrow(SyntaxError);
});
