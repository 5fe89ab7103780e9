/** A back-office version. A part that is no number is absent and never refuses a feature. */
export class BrimleyVersion {
  constructor(
    readonly major: number | undefined,
    readonly minor: number | undefined,
    readonly revision: number | undefined,
  ) {}
}
