import { Component, model, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { immerable, produce } from 'immer';
import { dayField, field } from './field';

class Order {
  static readonly [immerable] = true;
  reference = 'PO1';
  quantity = 2;
}

@Component({ selector: 'app-control', template: `{{ value() }}` })
class ControlComponent {
  readonly value = model('');
}

@Component({ imports: [ControlComponent], template: `<app-control [(value)]="reference" />` })
class FormComponent {
  readonly order = signal(new Order());
  readonly edit = (change: (draft: Order) => void) => this.order.update(order => produce(order, change));
  readonly reference = field(this.order, this.edit, 'reference');
  readonly quantity = field(this.order, this.edit, 'quantity');
}

it('binds a field both ways, with a new record for each change', async () => {
  const form = TestBed.createComponent(FormComponent);
  await form.whenStable();
  const opened = form.componentInstance.order();
  const control = form.debugElement.children[0]!.componentInstance as ControlComponent;

  control.value.set('PO2');
  form.componentInstance.quantity.update(quantity => quantity + 1);
  await form.whenStable();

  expect(form.componentInstance.order()).toMatchObject({ reference: 'PO2', quantity: 3 });
  expect(opened).toMatchObject({ reference: 'PO1', quantity: 2 });

  form.componentInstance.edit(order => {
    order.reference = 'PO3';
  });
  await form.whenStable();
  expect((form.nativeElement as HTMLElement).textContent).toBe('PO3');
});

it('stores the day of a picked date, and changes nothing if the same day is picked again', () => {
  const record = signal({ due: '2026-07-05' });
  const due = dayField(record, change => record.update(old => produce(old, change)), 'due');
  due.set('2026-07-04T23:00:00.000Z');
  expect(due()).toBe('2026-07-05');
  due.set('2026-07-05T23:00:00.000Z');
  expect(due()).toBe('2026-07-06');
});
