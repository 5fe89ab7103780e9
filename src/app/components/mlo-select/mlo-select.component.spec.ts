import { TestBed } from '@angular/core/testing';
import { PickListItem, type PickListValue } from '../../services/reference/pick-list-item';
import { MarloSelectComponent } from './mlo-select.component';

const options = [new PickListItem(0, 'Main works'), new PickListItem(3, 'Extra work')];

it.each<{ inputs: object; value: PickListValue | null; shown: string }>([
  { inputs: { options }, value: '3', shown: 'Extra work' },
  { inputs: { options }, value: '', shown: 'Choose...' },
  { inputs: { options: { options: () => options } }, value: 0, shown: 'Main works' },
  { inputs: { options }, value: 7, shown: 'Choose...' },
  { inputs: { options, valueText: 'Closed' }, value: 7, shown: 'Closed' },
  { inputs: {}, value: 3, shown: 'loading' },
  { inputs: {}, value: null, shown: 'loading' },
  { inputs: { disabled: true }, value: 3, shown: 'loading' },
  { inputs: { disabled: true }, value: null, shown: 'Choose...' },
])('with $inputs and the value $value, shows "$shown"', async ({ inputs, value, shown }) => {
  const field = TestBed.createComponent(MarloSelectComponent);
  for (const [name, input] of Object.entries({ ...inputs, value })) field.componentRef.setInput(name, input);
  await field.whenStable();
  const button = (field.nativeElement as HTMLElement).querySelector('button')!;
  expect(button.querySelector('ion-skeleton-text') ? 'loading' : button.textContent.trim()).toBe(shown);
});
