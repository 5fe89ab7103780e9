/** An address of the back office, its parts on lines of their own. */
export function linesOfAddress(address: string): string {
  return address.replace(/ *, */g, '\n');
}
