import { FileSizePipe } from './file-size.pipe';
import { HighlightSearchPipe } from './highlight-search.pipe';
import { MloDatePipe } from './mlo-date.pipe';
import { OrdinalPipe } from './ordinal.pipe';
import { PluralisePipe } from './pluralise.pipe';

it.each([
  ['2024-01-01T00:00:00.000Z', 'EEEE, doo MMMM yyyy', 'Monday, 1st January 2024'],
  ['2024-01-12', 'EEEE, doo MMMM yyyy', 'Friday, 12th January 2024'],
  ['2024-01-22', 'dd MMM', '22 Jan'],
  [null, 'doo MMMM', ''],
])('writes the date %s as %s: "%s"', (date, format, expected) => {
  expect(new MloDatePipe().transform(date, format)).toBe(expected);
});

it.each([
  ['st', [1, 21, 101, 121]],
  ['nd', [2, 22, '22']],
  ['rd', [3, 23]],
  ['th', [0, 4, 11, 12, 13, 14, 111, 112, -1, 1.5, 'x']],
])('gives the suffix "%s" to %j', (suffix, numbers) => {
  expect(numbers.map(n => new OrdinalPipe().transform(n))).toEqual(numbers.map(() => suffix));
  expect(new OrdinalPipe().transform('21.7', true)).toBe('21st');
});

it('formats sizes with a suitable unit', () => {
  const sizes = [undefined, '', 0, 999, 1500, 2_340_000] as const;
  expect(sizes.map(size => new FileSizePipe().transform(size))).toEqual([
    '0 B',
    '0 B',
    '0 B',
    '999 B',
    '1.5 kB',
    '2.3 MB',
  ]);
});

it('marks the search term, escapes markup in the text, and treats the term literally', () => {
  const cases = [
    ['Main Street', ' main ', '<mark>Main</mark> Street'],
    ['banana', 'ana', 'b<mark>ana</mark>na'],
    ['a.b axb', 'a.b', '<mark>a.b</mark> axb'],
    ['Smith & <b>Sons</b>', '& <', 'Smith <mark>&amp; &lt;</mark>b&gt;Sons&lt;/b&gt;'],
    ['Unit (2', '(', 'Unit <mark>(</mark>2'],
    ['A & B', ' ', 'A &amp; B'],
    ['', 'a', ''],
  ] as const;
  expect(cases.map(([text, term]) => new HighlightSearchPipe().transform(text, term))).toEqual(
    cases.map(([, , marked]) => marked),
  );
});

it('chooses between singular and plural', () => {
  const { transform } = new PluralisePipe();
  expect([transform(1, 'day'), transform(0, 'week'), transform(3, 'entry', 'entries'), transform(2, 'class')]).toEqual([
    'day',
    'weeks',
    'entries',
    'classes',
  ]);
});
