import { Component, inject, signal } from '@angular/core';
import { IonButton, IonItemDivider } from '@ionic/angular';
import { produce } from 'immer';
import { MarloDatePickerComponent } from '../app/components/mlo-date-picker/mlo-date-picker.component';
import { MarloInputDialogComponent } from '../app/components/mlo-input/mlo-input-dialog.component';
import { MarloInputComponent } from '../app/components/mlo-input/mlo-input.component';
import {
  type EditedValues,
  MarloMultiInputDialogComponent,
  MarloMultiInputValue,
} from '../app/components/mlo-multi-input-dialog/mlo-multi-input-dialog.component';
import { field } from '../app/infrastructure/utils/field';
import { MarloModalService } from '../app/services/overlays/marlo-modal.service';

class Line {
  description = 'Dense concrete blocks 100 mm, delivered to the gate on Station Road before eight. '.repeat(6);
  reference = '';
  email = 'site.office@example.com';
  price = 1234.5;
  discount = '0.00';
  quantity = 12;
  percent = 12.5;
  duration = '1970-02-01T00:30:00';
  orderDate: string | null = '2026-03-27T00:00:00.000Z';
  dueDate: string | null = null;
  meeting: string | null = '2026-03-28T09:30:00.000Z';
  notes = 'Gate code 1234\nAsk for Dave';
}

/** Value and date fields in all their states, and the dialogs that screens open by themselves. */
@Component({
  selector: 'app-field-examples',
  imports: [IonButton, IonItemDivider, MarloDatePickerComponent, MarloInputComponent],
  templateUrl: './field-examples.component.html',
  styles: `
    .fields {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(160px, 1fr));
      gap: 0 16px;
      padding: 0 16px 16px;
    }

    .wide {
      grid-column: 1 / -1;
    }
  `,
})
export class FieldExamplesComponent {
  private readonly modals = inject(MarloModalService);

  protected readonly line = signal({ ...new Line() });
  private readonly edit = (change: (draft: Line) => void) => this.line.update(line => produce(line, change));

  protected readonly description = field(this.line, this.edit, 'description');
  protected readonly reference = field(this.line, this.edit, 'reference');
  protected readonly email = field(this.line, this.edit, 'email');
  protected readonly price = field(this.line, this.edit, 'price');
  protected readonly discount = field(this.line, this.edit, 'discount');
  protected readonly quantity = field(this.line, this.edit, 'quantity');
  protected readonly percent = field(this.line, this.edit, 'percent');
  protected readonly duration = field(this.line, this.edit, 'duration');
  protected readonly orderDate = field(this.line, this.edit, 'orderDate');
  protected readonly dueDate = field(this.line, this.edit, 'dueDate');
  protected readonly meeting = field(this.line, this.edit, 'meeting');

  protected readonly address = signal<readonly MarloMultiInputValue[]>([
    new MarloMultiInputValue('Address 1', '14 Station Road'),
    new MarloMultiInputValue('Address 2', 'Ashby'),
    new MarloMultiInputValue('Address 3'),
    new MarloMultiInputValue('Address 4', ''),
    new MarloMultiInputValue('Address 5', 'Leicestershire'),
    new MarloMultiInputValue('Address 6', 'LE65 2AB'),
  ]);

  /** What the fields have emitted, newest first. */
  protected readonly changes = signal<readonly string[]>([]);

  protected tell(name: string, value: unknown): void {
    this.changes.update(changes => [`${name}: ${JSON.stringify(value)}`, ...changes]);
  }

  protected async editNotes(): Promise<void> {
    const modal = await this.modals.create(
      {
        component: MarloInputDialogComponent,
        componentProps: { type: 'text', value: this.line().notes, title: 'Entry Notes', ignoreEnterKey: true },
      },
      'popover',
    );
    await modal.present();
    const { data } = await modal.onWillDismiss<{ newVal: string }>();
    if (data) this.edit(line => void (line.notes = data.newVal));
  }

  protected async editAddress(): Promise<void> {
    const modal = await this.modals.create(
      {
        component: MarloMultiInputDialogComponent,
        componentProps: { title: 'Edit Address', values: this.address() },
      },
      'popover',
    );
    await modal.present();
    const { data } = await modal.onWillDismiss<EditedValues>();
    if (data) this.address.set(data.newVal);
  }
}
