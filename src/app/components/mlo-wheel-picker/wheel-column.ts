export interface WheelOption {
  text: string;
  value: number;
}

export interface WheelColumn<Name extends string = string> {
  name: Name;
  /** Where the wheel stands at first. */
  value: number;
  options: readonly WheelOption[];
}

/** A further button, which chooses values of its own. */
export interface WheelShortcut<Name extends string = string> {
  text: string;
  values: () => Record<Name, number>;
}
