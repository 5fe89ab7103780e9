/** A custom property of the theme, "" when it is not set. */
export function getCssVariable(variableName: string): string {
  return getComputedStyle(document.body).getPropertyValue(variableName).trim();
}

/** Any colour that a style can name as "#rrggbb"; black for what is no colour. */
function getHexForColor(color: string, stripHash = false): string {
  const canvas = document.createElement('canvas').getContext('2d')!;
  canvas.strokeStyle = color;
  const hex = String(canvas.strokeStyle);
  return stripHash ? hex.replace(/^#/, '') : hex;
}

/** The text colour that can be read on a background. */
export function getContrastingTextColor(color: string): 'black' | 'white' {
  const hex = getHexForColor(color, true);
  const [red, green, blue] = [0, 2, 4].map(i => parseInt(hex.slice(i, i + 2), 16));
  const brightness = (299 * red! + 587 * green! + 114 * blue!) / 1000;
  return brightness >= 150 ? 'black' : 'white';
}
