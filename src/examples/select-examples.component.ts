import { Component, signal } from '@angular/core';
import { IonItemDivider } from '@ionic/angular';
import type { SelectOptions } from '../app/components/mlo-select/field-options';
import { MarloSelectComponent } from '../app/components/mlo-select/mlo-select.component';
import { html } from '../app/infrastructure/utils/html';
import { PickListItem } from '../app/services/reference/pick-list-item';

const firms = ['Ashdown', 'Birch & Sons', 'Carver', 'Dunmore', 'Ellwood', 'Fairbank', 'Greaves', 'Holt <Northern>'];
const trades = ['Roofing', 'Groundworks', 'Plant Hire', 'Scaffolding', 'Joinery', 'Steel Fabrication and Erection'];

function suppliers(count: number): PickListItem[] {
  return Array.from({ length: count }, (_, i) => {
    const name = `${firms[(i * 5) % firms.length]} ${trades[(i * 7) % trades.length]}`;
    return new PickListItem(i + 1, i < 40 ? name : `${name} ${i + 1}`, `SUP${String(i + 1).padStart(5, '0')}`);
  });
}

@Component({
  selector: 'app-select-examples',
  imports: [IonItemDivider, MarloSelectComponent],
  template: `
    <ion-item-divider>Pick lists</ion-item-divider>
    <div class="fields">
      <mlo-select
        label="Supplier"
        clear="true"
        [options]="suppliers"
        [(value)]="supplier"
        (mloChange)="changes.set(changes() + 1)"
      />
      <p>Value {{ supplier() ?? 'none' }}, {{ changes() }} changes</p>

      <mlo-select label="Employee" [options]="employees" [(value)]="employee" />
      <mlo-select label="VAT Rate" showValue [options]="refreshableRates" [(value)]="vatRate" />
      <mlo-select label="Contract" [guardPrompt]="warning" [options]="vatRates()" [(value)]="vatRate" />
      <mlo-select label="Site" disabled disabledMessage="Choose a Contract first" [options]="vatRates()" [value]="1" />
      <mlo-select label="Variation, still loading" />
      <mlo-select label="Marked" class="invalid" [options]="vatRates()" [value]="0" />
      <mlo-select title="Marked" class="warning" noLines [options]="vatRates()" [value]="2" />
      <mlo-select label="Every Supplier" [options]="everySupplier" [(value)]="supplier" />
      <mlo-select label="Few Suppliers" [options]="fewSuppliers" [(value)]="supplier" />
    </div>
  `,
  styles: `
    .fields {
      padding: 0 16px 16px;
    }
  `,
})
export class SelectExamplesComponent {
  protected readonly suppliers = suppliers(120);
  protected readonly supplier = signal<number | null>(70);
  protected readonly changes = signal(0);

  protected readonly employee = signal('12');
  protected readonly employees = [
    new PickListItem(12, 'Priya Shah', 'Site Manager'),
    new PickListItem(13, 'Tom Okafor', 'Ganger', 'The selected account is on hold.'),
    new PickListItem(14, 'Wilhelmina Featherstonehaugh-Cholmondeley, Chartered Quantity Surveyor', 'Quantity Surveyor'),
    new PickListItem(15, undefined, 'Without a name'),
    new PickListItem(16, 'Dai Evans', 'Plant Operator', undefined, undefined, 'warning'),
  ];

  protected readonly vatRate = signal(1);
  protected readonly vatRates = signal([
    new PickListItem(2, 'Reduced', '5%', undefined, 2),
    new PickListItem(1, 'Standard', '20%', undefined, 1),
    new PickListItem(0, 'Zero', '0%', undefined, 3),
    new PickListItem(9, undefined, 'Unnamed'),
  ]);
  protected readonly refreshableRates: SelectOptions = {
    options: this.vatRates,
    refresh: async () => {
      await new Promise(resolve => setTimeout(resolve, 500));
      this.vatRates.update(rates => [...rates, new PickListItem(3, 'Downloaded', '12.5%')]);
      return true;
    },
  };
  protected readonly warning = html`Changing this will clear the <strong>lines</strong>.`;

  protected readonly everySupplier = suppliers(20_000);
  protected readonly fewSuppliers = suppliers(20);
}
