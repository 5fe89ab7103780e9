import { TestBed } from '@angular/core/testing';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloWheelPickerService } from '../mlo-wheel-picker/mlo-wheel-picker.service';
import type { FieldType, FieldValue } from './field-value';
import { MarloInputComponent } from './mlo-input.component';

const showDialog = vi.fn();
const choose = vi.fn();

/** Double-taps a field whose editor returns the given result. */
async function tap(
  inputs: { type?: FieldType; value?: FieldValue; disabled?: unknown; readonly?: unknown },
  result?: unknown,
) {
  showDialog.mockResolvedValue({ present: vi.fn(), onWillDismiss: () => Promise.resolve({ data: result }) });
  choose.mockResolvedValue(result);
  const field = TestBed.createComponent(MarloInputComponent);
  for (const [name, value] of Object.entries(inputs)) field.componentRef.setInput(name, value);
  const told: unknown[] = [];
  field.componentInstance.valueChange.subscribe(value => told.push(value));
  field.componentInstance.mloChange.subscribe(value => told.push({ mloChange: value }));
  await field.whenStable();
  const button = (field.nativeElement as HTMLElement).querySelector('button')!;
  button.click();
  button.click();
  await field.whenStable();
  return { text: button.textContent.trim(), told };
}

beforeEach(() => {
  vi.clearAllMocks();
  TestBed.overrideProvider(MarloModalService, { useValue: { create: showDialog } });
  TestBed.overrideProvider(MarloWheelPickerService, { useValue: { choose } });
});

it.each<{ type: FieldType; value: FieldValue; text: string }>([
  { type: 'currency', value: 12.5, text: '£12.50' },
  { type: 'currency', value: null, text: '£0.00' },
  { type: 'percent', value: 12.5, text: '12.5%' },
  { type: 'number', value: 0, text: '0' },
  { type: 'text', value: ' ', text: 'Enter...' },
  { type: 'duration', value: '1970-02-01T00:30:00', text: '00:30' },
  { type: 'duration', value: '2026-07-01T08:05:00.000Z', text: '09:05' },
  { type: 'duration', value: '', text: 'Enter...' },
])('shows the $type $value as "$text" and emits nothing', async ({ text, ...inputs }) => {
  expect(await tap(inputs)).toEqual({ text, told: [] });
});

it.each<{ type: FieldType; value: FieldValue; newVal: unknown; reported: FieldValue }>([
  { type: 'currency', value: 5, newVal: '12.50', reported: 12.5 },
  { type: 'currency', value: '5.00', newVal: '12.50', reported: '12.50' },
  { type: 'currency', value: '0.00', newVal: null, reported: '0.00' },
  { type: 'number', value: null, newVal: 0, reported: 0 },
  { type: 'number', value: 4, newVal: null, reported: null },
  { type: 'text', value: 'a', newVal: '', reported: '' },
])(
  'emits `valueChange` and `mloChange` once when a $type of $value is changed to $newVal',
  async ({ newVal, reported, ...inputs }) => {
    const { told } = await tap(inputs, { newVal });
    expect(told).toEqual([reported, { mloChange: reported }]);
    expect(showDialog).toHaveBeenCalledTimes(1);
  },
);

it.each<{ type: FieldType; value: FieldValue; result: unknown }>([
  { type: 'currency', value: 12.5, result: { newVal: '12.50' } },
  { type: 'number', value: '12.50', result: { newVal: 12.5 } },
  { type: 'text', value: null, result: {} },
])('emits nothing when a $type of $value is confirmed unchanged', async ({ result, ...inputs }) => {
  expect((await tap(inputs, result)).told).toEqual([]);
});

it.each([{ disabled: 'true' }, { readonly: true }])('does not open while %o', async inputs => {
  await tap(inputs);
  expect(showDialog).not.toHaveBeenCalled();
});

it.each([
  { value: '2026-07-01T08:05:09.000Z', hours: 0, mins: 15, reported: '2026-06-30T23:15:09.000Z' },
  // That night the clocks went from 01:00 to 02:00.
  { value: '2026-03-29T09:00:00.000Z', hours: 1, mins: 15, reported: '2026-03-28T01:15:00.000Z' },
])('stores $hours h $mins min on a day on which this time exists', async ({ value, reported, ...chosen }) => {
  expect((await tap({ type: 'duration', value }, chosen)).told).toEqual([reported]);
});
