import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Keyboard } from '../../platform/keyboard';
import { AppSettings } from '../../services/app/app-settings';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloDatePickerComponent } from './mlo-date-picker.component';

const showDialog = vi.fn();
const keyboard = { isUp: vi.fn(() => false), hide: vi.fn() };

async function show(inputs: Record<string, unknown>, result?: unknown) {
  showDialog.mockResolvedValue({ present: vi.fn(), onWillDismiss: () => Promise.resolve({ data: result }) });
  const field = TestBed.createComponent(MarloDatePickerComponent);
  for (const [name, value] of Object.entries(inputs)) field.componentRef.setInput(name, value);
  const told: unknown[] = [];
  field.componentInstance.valueChange.subscribe(value => told.push(value));
  field.componentInstance.mloChange.subscribe(value => told.push({ mloChange: value }));
  await field.whenStable();
  const button = (field.nativeElement as HTMLElement).querySelector('button')!;
  return {
    text: button.textContent.trim(),
    told,
    async tap() {
      button.click();
      button.click();
      await field.whenStable();
    },
  };
}

beforeEach(() => {
  vi.clearAllMocks();
  TestBed.overrideProvider(MarloModalService, { useValue: { create: showDialog } });
  TestBed.overrideProvider(Keyboard, { useValue: keyboard });
  TestBed.overrideProvider(MarloAppService, { useValue: { appSettings: signal(new AppSettings()) } });
});

it.each([
  { value: '2024-03-05T14:30:00', showTime: true, text: '05/03/2024 14:30' },
  { value: '2024-07-04T23:00:00.000Z', showTime: false, text: '05/07/2024' },
  { value: '2024-07-05', showTime: false, text: '05/07/2024' },
  { value: '', showTime: false, text: 'Choose...' },
])('shows "$value" as $text and emits nothing', async ({ text, ...inputs }) => {
  expect(await show(inputs)).toMatchObject({ text, told: [] });
});

it.each([
  { id: '2024-07-04T23:00:00.000Z', reported: '2024-07-04T23:00:00.000Z' },
  { id: '2024-07-05', reported: '2024-07-04T23:00:00.000Z' },
  { id: null, reported: null },
])('emits a picked $id as $reported, even if the date has not changed', async ({ id, reported }) => {
  const field = await show({ value: id }, { id });
  await field.tap();
  expect(field.told).toEqual([reported, { mloChange: reported }]);
  expect(showDialog).toHaveBeenCalledTimes(1);
});

it('emits nothing after "Cancel", and does not open while disabled', async () => {
  const field = await show({ value: '2024-07-05' });
  await field.tap();
  expect(field.told).toEqual([]);
  await (await show({ disabled: true })).tap();
  expect(showDialog).toHaveBeenCalledTimes(1);
});

it('opens only after the keyboard has closed', async () => {
  keyboard.isUp.mockReturnValueOnce(true);
  const field = await show({});
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  void field.tap();
  expect(keyboard.hide).toHaveBeenCalled();
  vi.advanceTimersByTime(299);
  expect(showDialog).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(showDialog).toHaveBeenCalled();
  vi.useRealTimers();
});
