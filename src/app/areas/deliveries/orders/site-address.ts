/** Puts each part of a comma-separated address on a line of its own. */
export function linesOfAddress(address: string): string {
  return address.replace(/ *, */g, '\n');
}
