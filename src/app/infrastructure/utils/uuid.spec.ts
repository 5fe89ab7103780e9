import { neighbouringUuids, uuid } from './uuid';

const pattern = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;

afterEach(() => vi.unstubAllGlobals());

it.each([
  ['without `crypto.randomUUID`', { getRandomValues: crypto.getRandomValues.bind(crypto) }],
  ['with `crypto.randomUUID`', crypto],
])('creates random UUIDs %s', (_, system) => {
  vi.stubGlobal('crypto', system);
  const neighbour = neighbouringUuids();
  const made = [uuid(), uuid(), neighbour(), neighbour()];
  for (const one of made) expect(one).toMatch(pattern);
  expect(new Set(made).size).toBe(4);
  expect(made[2]!.slice(0, 8)).toBe(made[3]!.slice(0, 8));
});
