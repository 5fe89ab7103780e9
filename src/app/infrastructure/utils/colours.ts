/** Reads a CSS variable of the theme, "" if it is not set. */
export function getCssVariable(variableName: string): string {
  return getComputedStyle(document.body).getPropertyValue(variableName).trim();
}

/** Shared, because a full week in the diary would create hundreds. */
let canvas: CanvasRenderingContext2D | undefined;

/** Converts any CSS colour to "rrggbb"; black if it is invalid. */
function getHexForColor(color: string): string {
  canvas ??= document.createElement('canvas').getContext('2d')!;
  canvas.strokeStyle = 'black'; // stays if `color` is invalid
  canvas.strokeStyle = color;
  return String(canvas.strokeStyle).replace(/^#/, '');
}

/** Black or white, whichever is readable on this background. */
export function getContrastingTextColor(color: string): 'black' | 'white' {
  const hex = getHexForColor(color);
  const [red, green, blue] = [0, 2, 4].map(i => parseInt(hex.slice(i, i + 2), 16));
  const brightness = (299 * red! + 587 * green! + 114 * blue!) / 1000;
  return brightness >= 150 ? 'black' : 'white';
}
