export class MarloColour {
  constructor(
    public red: number,
    public green: number,
    public blue: number,
  ) {}

  /** The arguments of `rgb()`. */
  stringify(): string {
    return [this.red, this.green, this.blue].join(', ');
  }
}
