import { PickListItem } from '../../services/reference/pick-list-item';
import { findOptions, type IndexedOption, isSameValue, markMatch, sortOptions } from './options';

const option = (description?: string, order?: number, detail?: string) =>
  new PickListItem(0, description, detail, undefined, order);

const descriptionsOf = (options: readonly IndexedOption[]) => options.map(({ option }) => option.description);

it('sorts options by their order, then those without one by description', () => {
  const options = [option('banana'), option('z', 3), option('b', 1), option('Apple'), option(), option('a', 1)];
  expect(descriptionsOf(sortOptions(options))).toEqual(['b', 'a', 'z', undefined, 'Apple', 'banana']);
  expect(descriptionsOf(sortOptions([option('a9'), option('a10'), option('Zero', 0)]))).toEqual(['Zero', 'a10', 'a9']);
});

it.each([
  { searchTerm: 'STEEL', found: ['Steel (North)', 'Dunmore'] },
  { searchTerm: '(', found: ['Steel (North)'] },
  { searchTerm: '.', found: ['J. Holt'] },
  { searchTerm: ' ', found: ['Steel (North)', 'Dunmore', 'J. Holt', undefined] },
])('searches for "$searchTerm" literally', ({ searchTerm, found }) => {
  const options = [option('Steel (North)', 1), option('Dunmore', 2, 'steel'), option('J. Holt', 3)];
  expect(descriptionsOf(findOptions(sortOptions([...options, option(undefined, 4, 'steel')]), searchTerm))).toEqual(
    found,
  );
});

it('marks only the first match, and keeps its case', () => {
  expect(markMatch('A Hire, b hire', 'hire')).toEqual(['A ', 'Hire', ', b hire']);
  expect(markMatch('Joinery', 'hire')).toEqual(['Joinery', '', '']);
  expect(markMatch(undefined, 'hire')).toEqual(['', '', '']);
});

it.each([
  { a: 12, b: '12', same: true },
  { a: ' 12 ', b: 12, same: true },
  { a: '12', b: '012', same: false },
  { a: null, b: undefined, same: true },
  { a: 0, b: null, same: false },
  { a: '', b: 0, same: true },
])('compares $a with $b', ({ a, b, same }) => expect(isSameValue(a, b)).toBe(same));
