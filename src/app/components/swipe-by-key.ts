const sides: Partial<Record<string, 'start' | 'end'>> = { ArrowLeft: 'end', ArrowRight: 'start' };

/** Ionic renders the options a few frames after opening the row. */
const drawingDelay = 100;

/** Lets keyboard users open the options of a row with the arrow keys, as others do by swiping. Escape closes them. */
export function swipeByKey({ key, target }: KeyboardEvent): void {
  const element = target as HTMLElement;
  const row = element.closest?.('ion-item-sliding');
  if (!row || element.matches('input, textarea')) return;
  const side = sides[key];
  if (side) void uncover(row, side);
  else if (key === 'Escape') void row.close().then(() => buttonOf(row.querySelector('ion-item'))?.focus());
}

async function uncover(row: HTMLIonItemSlidingElement, side: 'start' | 'end'): Promise<void> {
  const option = row.querySelector(`ion-item-options[side=${side}] ion-item-option`);
  if (!option) return;
  await row.open(side);
  await new Promise(resolve => setTimeout(resolve, drawingDelay));
  buttonOf(option)?.focus();
}

function buttonOf(element: Element | null): HTMLElement | null | undefined {
  return element?.shadowRoot?.querySelector<HTMLElement>('button, a');
}
