const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];

/** A cell in the grid of a month: a day, or a blank in this column. Column 1 is Monday. */
export class DateCell {
  /** The day of the month. */
  readonly text: string;
  readonly cls: string;

  constructor(
    readonly date: Date | undefined,
    column: number,
  ) {
    this.text = date ? String(date.getDate()) : '';
    if (date) this.cls = weekdays[date.getDay()]! + (isSameDay(date, new Date()) ? ' today' : '');
    else this.cls = column === 6 ? 'saturday' : column === 7 ? 'sunday' : 'weekday';
  }
}

/** One week. */
interface DateRow {
  readonly cells: readonly DateCell[];
}

export function isSameDay(a: Date, b: Date): boolean {
  return a.toDateString() === b.toDateString();
}

/** The weeks of a date's month from Monday to Sunday, filled up with blanks. */
export function monthGrid(date: Date): DateRow[] {
  const year = date.getFullYear();
  const month = date.getMonth();
  const length = new Date(year, month + 1, 0).getDate();
  const blanks = (new Date(year, month, 1).getDay() + 6) % 7;
  return Array.from({ length: Math.ceil((blanks + length) / 7) }, (_, week) => ({
    cells: Array.from({ length: 7 }, (_, weekday) => {
      const day = week * 7 + weekday + 1 - blanks;
      return new DateCell(day >= 1 && day <= length ? new Date(year, month, day) : undefined, weekday + 1);
    }),
  }));
}
