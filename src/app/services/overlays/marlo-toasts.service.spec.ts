import { TestBed } from '@angular/core/testing';
import { html } from '../../infrastructure/utils/html';
import { Clipboard } from '../../platform/clipboard';
import { MarloToastsService } from './marlo-toasts.service';

const copy = vi.fn<(text: string) => Promise<void>>();
const cards = () => [...document.querySelectorAll('app-toast')].filter(card => !card.closest('.overlay-hidden'));
const press = (label: string) =>
  [...cards()[0]!.querySelectorAll('button')].find(button => button.textContent === label)!.click();

async function onlyCard(title: string): Promise<Element> {
  await vi.waitFor(() => expect(cards().map(card => card.querySelector('h2')!.textContent)).toEqual([title]));
  return cards()[0]!;
}

let toasts: MarloToastsService;
beforeEach(() => {
  TestBed.overrideProvider(Clipboard, { useValue: { copy } });
  toasts = TestBed.inject(MarloToastsService);
});
afterEach(() => toasts.closeOverlays());

it('shows plain texts unchanged, and removes unsafe markup', async () => {
  toasts.warning('<b>Title</b>', '<i>1</i>\n2');
  const plain = await onlyCard('<b>Title</b>');
  expect(plain.querySelector('p')!.innerHTML).toBe('&lt;i&gt;1&lt;/i&gt;<br>2');

  toasts.info('Marked up', html`<span class="fixed-width-text" onclick="alert()">a</span><script></script>`);
  const marked = await onlyCard('Marked up');
  expect(marked.querySelector('p')!.innerHTML).toBe('<span class="fixed-width-text">a</span>');

  toasts.success('Without details');
  expect((await onlyCard('Without details')).querySelector('p')).toBeNull();
});

it('keeps only the last of several toasts', async () => {
  toasts.error('First');
  toasts.error('Second');
  await onlyCard('Second');
});

it('copies the details and confirms that, or stays open if there are none or copying fails', async () => {
  toasts.error('Without details');
  await onlyCard('Without details');
  press('Copy');
  expect(copy).not.toHaveBeenCalled();

  toasts.error('Server Error', html`<strong>The server said:</strong><br />${'a < b'}`);
  await onlyCard('Server Error');
  copy.mockRejectedValueOnce(new Error('Not allowed'));
  press('Copy');
  await vi.waitFor(() => expect(copy).toHaveBeenCalledWith('<strong>The server said:</strong>\na < b'));
  await onlyCard('Server Error');

  copy.mockResolvedValueOnce();
  press('Copy');
  const copied = await onlyCard('Copied!');
  expect(copied.querySelector('p')!.textContent).toBe('Error details copied to clipboard');
});
