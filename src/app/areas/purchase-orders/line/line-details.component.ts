import { CurrencyPipe } from '@angular/common';
import { Component, computed, inject, input, model } from '@angular/core';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloInputComponent } from '../../../components/mlo-input/mlo-input.component';
import type { SelectOptions } from '../../../components/mlo-select/field-options';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { plantDurationDescriptions } from '../../../infrastructure/enums/orders';
import { withChanges } from '../../../infrastructure/utils/changes';
import { pickedDay } from '../../../infrastructure/utils/dates';
import { PickListItem } from '../../../services/reference/pick-list-item';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import {
  withDiscount,
  withDiscountPercent,
  withHirePeriod,
  withHireQuantity,
  withItem,
  withPrice,
  withQuantity,
  withUnitDiscount,
  withVatCode,
} from '../order/purchase-order-line-changes';
import { getQtyClass, getTotalClass, priceInvalid } from '../order/purchase-order-line-checks';
import { getLineDescription, itemOf, type LineFacts } from '../order/purchase-order-line-rules';
import { LineChoices } from './line-choices';

/** The fields of an order line. Each change also updates the values that depend on it. */
@Component({
  selector: 'app-line-details',
  imports: [
    CurrencyPipe,
    MarloDatePickerComponent,
    MarloFormFieldComponent,
    MarloIconComponent,
    MarloInputComponent,
    MarloSelectComponent,
  ],
  templateUrl: './line-details.component.html',
  styleUrls: ['../../../components/line-fields.css', './line-details.component.css'],
  host: { class: 'mlo-form' },
})
export class LineDetailsComponent {
  protected readonly choices = inject(LineChoices);

  readonly purchaseOrder = input.required<PurchaseOrder>();
  readonly line = model.required<PurchaseOrderLine>();
  readonly facts = input.required<LineFacts>();
  /** Whether the app checks estimates itself: the company wants warnings, and nobody approves the order later. */
  readonly checksEstimates = input.required<boolean>();

  protected readonly usesUnitRateDiscount = computed(() => !this.facts().company.useLineTotalPODiscounts);
  private readonly item = computed(() => itemOf(this.line(), this.facts().itemReferences));
  protected readonly plantDurationDescription = computed(
    () => plantDurationDescriptions[this.line().itemPlantDuration ?? 0],
  );
  /** The downloaded list lacks some units, such as those of hire periods: only the cost item or the line names them. */
  protected readonly units: SelectOptions = {
    options: () => {
      const units = this.choices.units.options() ?? [];
      const codes = new Set([this.item()?.unitOfMeasure ?? '', this.line().unitOfMeasure]);
      const unlisted = [...codes].filter(code => code && !units.some(({ value }) => value === code));
      const nameOf = (code: string) => (this.line()._isPlantHire ? this.plantDurationDescription() : code);
      return [...units, ...unlisted.map(code => new PickListItem(code, nameOf(code)))];
    },
    refresh: () => this.choices.units.refresh(),
  };

  protected readonly priceInvalid = computed(() => priceInvalid(this.line()));
  protected readonly quantityClass = computed(() => {
    if (!this.usesUnitRateDiscount()) return getQtyClass(this.line(), this.facts().company, this.checksEstimates());
    return this.line().quantity < 0 ? 'invalid' : '';
  });
  protected readonly totalClass = computed(() =>
    getTotalClass(this.line(), this.facts().company, this.checksEstimates()),
  );

  protected readonly quantityChanged = this.createEdit(withQuantity);
  protected readonly editPrice = this.createEdit(withPrice);
  protected readonly unitDiscountChanged = this.createEdit(withUnitDiscount);
  protected readonly discountPercentChanged = this.createEdit(withDiscountPercent);
  protected readonly discountChanged = this.createEdit(withDiscount);
  protected readonly plantHireQtyChanged = this.createEdit(withHireQuantity);
  protected readonly plantHireDurationChanged = this.createEdit(withHirePeriod);
  protected readonly vatCodeChanged = this.createEdit(withVatCode);
  protected readonly itemRefChanged = this.createEdit((line, code: string, facts) => {
    const item = facts.itemReferences.find(({ itemReference }) => itemReference === code);
    return item ? withItem(line, item, facts) : line;
  });
  protected readonly descriptionChanged = this.createEdit((line, description: string, { itemReferences }) =>
    withChanges(line, { description: getLineDescription({ ...line, description }, itemReferences) }),
  );
  protected readonly unitOfMeasureChanged = this.createEdit((line, unitOfMeasure: string) =>
    withChanges(line, { unitOfMeasure }),
  );
  protected readonly dueDateChanged = this.createEdit((line, picked: string | null) =>
    withChanges(line, { dueDate: pickedDay(line.dueDate, picked) }),
  );

  private createEdit<T>(change: (line: PurchaseOrderLine, value: T, facts: LineFacts) => PurchaseOrderLine) {
    return (value: T) => this.line.update(line => change(line, value, this.facts()));
  }
}
