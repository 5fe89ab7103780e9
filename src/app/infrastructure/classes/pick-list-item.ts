export type PickListValue = string | number;

/** One option of a pick list. */
export class PickListItem {
  readonly color: string;
  readonly isHidden: boolean;

  constructor(
    readonly value: PickListValue,
    readonly description?: string,
    readonly detail?: string,
    /** Why the option may be seen but not chosen. */
    readonly disabledReason?: string,
    /** Sorts before the description does. */
    readonly order?: PickListValue,
    color?: string | null,
    hidden?: boolean | null,
    readonly imagePath?: string,
  ) {
    this.color = color || '';
    this.isHidden = hidden ?? false;
  }
}
