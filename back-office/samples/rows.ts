type Columns = Record<string, (cell: string) => unknown>;
export type RowOf<C extends Columns> = { [Name in keyof C]: ReturnType<C[Name]> };

/** Parses a text table: one row per line, with "|" between the cells. Each column has a function to read its cells. */
export function rowsOf<C extends Columns>(columns: C, table: string): RowOf<C>[] {
  const lines = table.trim();
  if (!lines) return [];
  return lines.split('\n').map(line => {
    const cells = line.split('|').map(cell => cell.trim());
    const values = Object.entries(columns).map(([name, read], i) => [name, read(cells[i] ?? '')]);
    return Object.fromEntries(values) as RowOf<C>;
  });
}

export const numberOrNone = (cell: string): number | null => (cell === '' ? null : Number(cell));

/** Splits "The Old Dairy, Ripon, North Yorkshire" into up to two lines, the town, and the county if there is one. */
export function addressOf(cell: string): { lines: [string, string]; town: string; county: string } {
  const parts = cell.split(', ');
  const county = parts.at(-1)!.endsWith('shire') ? parts.pop()! : '';
  const town = parts.pop() ?? '';
  return { lines: [parts[0] ?? '', parts[1] ?? ''], town, county };
}
