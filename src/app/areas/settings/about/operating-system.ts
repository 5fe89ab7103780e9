/** The iPad's system has been called iPadOS since version 13.1. */
export function operatingSystemName(isIos: boolean, isIpad: boolean, version: string): string {
  if (!isIos) return 'Android';
  return isIpad && parseFloat(version) > 13 ? 'iPadOS' : 'iOS';
}
