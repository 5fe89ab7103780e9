import { TestBed } from '@angular/core/testing';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloWheelPickerService } from '../mlo-wheel-picker/mlo-wheel-picker.service';
import { MarloDatePickerDialogComponent } from './mlo-date-picker-dialog.component';

const dismiss = vi.fn(() => Promise.resolve(true));
const choose = vi.fn();

async function open(inputs: Record<string, unknown>) {
  const dialog = TestBed.createComponent(MarloDatePickerDialogComponent);
  for (const [name, value] of Object.entries(inputs)) dialog.componentRef.setInput(name, value);
  document.createElement('ion-modal').append(dialog.nativeElement as HTMLElement);
  await dialog.whenStable();
  const element = dialog.nativeElement as HTMLElement;
  const texts = (selector: string) => [...element.querySelectorAll(selector)].map(found => found.textContent.trim());
  return {
    title: () => texts('.title')[0],
    selected: () => texts('.selected'),
    marked: () => texts('.current'),
    confirm: () => element.querySelector<HTMLButtonElement>('mlo-dialog-buttons button:last-child')!,
    async tap(label: string) {
      const isCalled = (button: HTMLElement) =>
        button.ariaLabel === label ||
        button.getAttribute('aria-label') === label ||
        button.textContent.trim() === label;
      [...element.querySelectorAll('button')].find(isCalled)!.click();
      await dialog.whenStable();
    },
  };
}

const result = () => (dismiss.mock.calls[0] as unknown[] | undefined)?.[0];

beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-30T10:20:30.400Z') });
  TestBed.overrideProvider(MarloModalService, { useValue: { dismiss } });
  TestBed.overrideProvider(MarloWheelPickerService, { useValue: { choose } });
});
afterEach(() => vi.useRealTimers());

it.each([
  { value: undefined, day: '28', id: '2026-03-28T00:00:00.000Z' },
  { value: undefined, day: '31', id: '2026-03-30T23:00:00.000Z' },
  { value: '2026-03-02T14:30:45.000Z', day: '31', id: '2026-03-31T13:30:00.000Z' },
  { value: '2026-03-31T13:30:00.000Z', day: '29', id: '2026-03-29T13:30:00.000Z' },
])('tapping day $day of March 2026 with the value $value selects $id', async ({ value, day, id }) => {
  const calendar = await open({ value });
  await calendar.tap(day);
  expect(calendar.selected()).toEqual([day]);
  await calendar.tap('OK');
  expect(result()).toEqual({ id });
});

it('moves by months, or by years in the month chooser, which marks the month only in its own year', async () => {
  const calendar = await open({ value: '2026-01-31' });
  expect(calendar.title()).toBe('January 2026');
  expect(calendar.selected()).toEqual(['31']);
  await calendar.tap('Forward');
  expect(calendar.title()).toBe('February 2026');
  expect(calendar.selected()).toEqual([]);
  await calendar.tap('Forward');
  expect(calendar.title()).toBe('March 2026');

  await calendar.tap('March 2026');
  expect(calendar.marked()).toEqual(['Mar']);
  await calendar.tap('Back');
  expect(calendar.title()).toBe('2025');
  expect(calendar.marked()).toEqual([]);
  await calendar.tap('Feb');
  expect(calendar.title()).toBe('February 2025');
  await calendar.tap('OK');
  expect(result()).toEqual({ id: '2026-01-31' });
});

it('sets a time, for today if no day is selected', async () => {
  choose.mockResolvedValue({ hours: 8, mins: 5 });
  const calendar = await open({ showTime: true });
  expect(calendar.confirm().disabled).toBe(true);
  await calendar.tap('Choose...');
  expect(calendar.selected()).toEqual(['30']);
  await calendar.tap('OK');
  expect(result()).toEqual({ id: '2026-03-30T07:05:30.400Z' });
});

it.each([
  { button: 'Select Today', inputs: {}, data: { id: '2026-03-30T10:20:30.400Z' } },
  { button: 'Select Now', inputs: { showTime: true }, data: { id: '2026-03-30T10:20:30.400Z' } },
  { button: 'Clear Selection', inputs: { clear: true }, data: { id: null } },
  { button: 'Cancel', inputs: {}, data: undefined },
])('closes at once with "$button"', async ({ button, inputs, data }) => {
  const calendar = await open(inputs);
  await calendar.tap(button);
  expect(dismiss).toHaveBeenCalledTimes(1);
  expect(result()).toEqual(data);
});
