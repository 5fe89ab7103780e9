import { TestBed } from '@angular/core/testing';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloInputDialogComponent } from './mlo-input-dialog.component';

const dismiss = vi.fn(() => Promise.resolve(true));
const error = vi.fn();

function open(inputs: Record<string, unknown>) {
  const dialog = TestBed.createComponent(MarloInputDialogComponent);
  for (const [name, value] of Object.entries(inputs)) dialog.componentRef.setInput(name, value);
  document.createElement('ion-modal').append(dialog.nativeElement as HTMLElement);
  dialog.detectChanges();
  const element = dialog.nativeElement as HTMLElement;
  const box = element.querySelector<HTMLElement & { placeholder: string; value: unknown }>('ion-input, ion-textarea')!;
  const button = (text: string) =>
    [...element.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === text)!;
  return {
    box,
    button,
    type(value: string, badInput = false) {
      const target = { validity: { badInput } };
      box.dispatchEvent(new CustomEvent('ionInput', { detail: { value, event: { target } } }));
      dialog.detectChanges();
    },
    press(key: string) {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      box.dispatchEvent(event);
      return event;
    },
  };
}

/** The results that the dialog has returned so far. */
const results = () => dismiss.mock.calls.map((call: unknown[]) => call[0]);

beforeEach(() => {
  TestBed.overrideProvider(MarloModalService, { useValue: { dismiss } });
  TestBed.overrideProvider(MarloToastsService, { useValue: { error } });
  vi.clearAllMocks();
  vi.useFakeTimers({ toFake: ['setTimeout'] });
});
afterEach(() => vi.useRealTimers());

it.each([
  { type: 'currency', typed: '12', newVal: '12.00' },
  { type: 'currency', typed: '0.125', newVal: '0.13' },
  { type: 'currency', typed: '2.675', newVal: '2.67' },
  { type: 'currency', typed: '99.995', newVal: '100.00' },
  { type: 'percent', typed: '150', newVal: 150 },
  { type: 'number', typed: '0', newVal: 0 },
  { type: 'text', typed: ' two words ', newVal: ' two words ' },
  { type: 'email', typed: 'a@b.co', newVal: 'a@b.co' },
])('returns "$typed" ($type) as "$newVal", shortly after the tap', ({ type, typed, newVal }) => {
  const { type: write, button } = open({ type });
  write(typed);
  button('OK').click();
  vi.advanceTimersByTime(119);
  expect(results()).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(results()).toEqual([{ newVal }]);
});

it('shows the current value of a number as a placeholder, and that of a text for editing', () => {
  const number = open({ type: 'number', value: 0 });
  expect(number.box).toMatchObject({ placeholder: '0' });
  expect(number.box.value).toBeFalsy();
  expect(number.button('OK').disabled).toBe(true);
  number.press('Enter');

  const text = open({ type: 'text', value: 'Gate code' });
  expect(text.box.value).toBe('Gate code');
  expect(text.button('OK').disabled).toBe(false);
  vi.runAllTimers();
  expect(results()).toEqual([]);
});

it('shows an error for an invalid number, and stays open', () => {
  const dialog = open({ type: 'currency' });
  dialog.type('', true);
  dialog.button('OK').click();
  vi.runAllTimers();
  expect(error).toHaveBeenCalledWith("Something's Not Right", 'Please enter a numeric value');
  expect(results()).toEqual([]);
});

it('confirms with Enter, unless Enter starts a new line', () => {
  const notes = open({ type: 'text', value: 'a', ignoreEnterKey: true });
  expect(notes.press('Enter').defaultPrevented).toBe(false);
  vi.runAllTimers();
  expect(results()).toEqual([]);

  const text = open({ type: 'text', value: 'b' });
  expect(text.press('Enter').defaultPrevented).toBe(true);
  vi.runAllTimers();
  expect(results()).toEqual([{ newVal: 'b' }]);
});

it('closes only once, with the first result', () => {
  const { type, button } = open({ type: 'number', clear: true });
  type('5');
  button('OK').click();
  button('OK').click();
  button('Clear Value').click();
  expect(results()).toEqual([{ newVal: null }]);
  vi.runAllTimers();
  expect(results()).toHaveLength(1);
});
