type Columns = Record<string, (cell: string) => unknown>;
export type RowOf<C extends Columns> = { [Name in keyof C]: ReturnType<C[Name]> };

/** Reads sample data written as people read it: a line a row, " | " between the cells. Each column makes a value of its cell. */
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

/** "Unit 4, Canal Mills, Leeds" or "The Old Dairy, Ripon, North Yorkshire": up to two lines, the town, and maybe the county. */
export function addressOf(cell: string): { lines: [string, string]; town: string; county: string } {
  const parts = cell.split(', ');
  const county = parts.at(-1)!.endsWith('shire') ? parts.pop()! : '';
  const town = parts.pop() ?? '';
  return { lines: [parts[0] ?? '', parts[1] ?? ''], town, county };
}
