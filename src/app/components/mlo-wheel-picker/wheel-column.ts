export interface WheelOption {
  text: string;
  value: number;
}

export interface WheelColumn<Name extends string = string> {
  name: Name;
  /** The initial value. */
  value: number;
  options: readonly WheelOption[];
}

/** An additional button that chooses given values, such as the current time. */
export interface WheelShortcut<Name extends string = string> {
  text: string;
  values: () => Record<Name, number>;
}
