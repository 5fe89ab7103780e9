export type PickListValue = string | number;

/** One option of a pick list. */
export class PickListItem {
  constructor(
    readonly value: PickListValue,
    readonly description?: string,
    readonly detail?: string,
    /** Why the option is disabled. */
    readonly disabledReason?: string,
    /** The first sort key, before the description. */
    readonly order?: PickListValue,
    /** One of the theme's colour names. */
    readonly color = '',
  ) {}
}
