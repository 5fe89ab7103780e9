import { monthGrid } from './month-grid';

const gridOf = (year: number, month: number) => monthGrid(new Date(year, month - 1, 15));

it.each([
  { year: 2021, month: 2, begins: 'on a Monday, 28 days', rows: 4, leading: 0, trailing: 0 },
  { year: 2024, month: 9, begins: 'on a Sunday', rows: 6, leading: 6, trailing: 6 },
  { year: 2024, month: 3, begins: 'on a Friday', rows: 5, leading: 4, trailing: 0 },
  { year: 2024, month: 10, begins: 'on a Tuesday, clocks changing', rows: 5, leading: 1, trailing: 3 },
])('a month that begins $begins has $rows weeks', ({ year, month, rows, leading, trailing }) => {
  const cells = gridOf(year, month).map(row => row.cells);
  expect(cells.map(row => row.length)).toEqual(Array(rows).fill(7));
  const texts = cells.flat().map(cell => cell.text);
  const days = new Date(year, month, 0).getDate();
  expect(texts).toEqual([
    ...Array<string>(leading).fill(''),
    ...Array.from({ length: days }, (_, day) => String(day + 1)),
    ...Array<string>(trailing).fill(''),
  ]);
});

it('marks the weekend in every week, blanks included, and today', () => {
  vi.useFakeTimers({ now: new Date(2024, 8, 3, 12) });
  const [first, second] = gridOf(2024, 9);
  vi.useRealTimers();
  expect(first!.cells.map(cell => cell.cls)).toEqual([...Array<string>(5).fill('weekday'), 'saturday', 'sunday']);
  expect(second!.cells.map(cell => cell.cls)).toEqual([
    'monday',
    'tuesday today',
    'wednesday',
    'thursday',
    'friday',
    'saturday',
    'sunday',
  ]);
});
