/** Used until the back office has sent its version. Enables no features. */
export const unknownVersion = '0.0.0';

/** Reads the version from a reply. Some back offices send "27.1" as a number. Null if it is invalid. */
export function versionFromReply(version: unknown): string | null {
  return typeof version === 'string' || typeof version === 'number' ? String(version) : null;
}

/** A back-office version. A part that is not a number becomes NaN, which never disables a feature. */
export class BrimleyVersion {
  readonly major: number;
  readonly minor: number;
  readonly revision: number;

  constructor(major: string, minor = '', revision?: string) {
    this.major = parseInt(major, 10);
    this.minor = parseInt(minor, 10);
    this.revision = revision ? parseInt(revision, 10) : 0;
  }

  /** Reads "27.1.35". */
  static fromVersionString(version: string): BrimleyVersion {
    const [major = '', minor, revision] = version.split('.');
    return new BrimleyVersion(major, minor, revision);
  }
}

export function isVersionXGreaterThanOrEqualToVersionY(x: BrimleyVersion, y: BrimleyVersion): boolean {
  if (x.major !== y.major) return !(y.major > x.major);
  if (x.minor !== y.minor) return !(y.minor > x.minor);
  return !(y.revision > x.revision);
}
