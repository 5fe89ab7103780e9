import type { UnitOfMeasure, VatRate } from '../areas/reference-lists.ts';
import { numberOrNone, rowsOf } from './rows.ts';

/** Hire periods are not listed: their units appear on cost items only. */
export function unitsOfMeasure(): UnitOfMeasure[] {
  return rowsOf(
    { reference: String, description: String },
    `
      EACH  | Each
      BAG   | Bag
      DAY   | Day
      HR    | Hour
      ITEM  | Item
      KG    | Kilogram
      LITRE | Litre
      LOAD  | Load
      M     | Metre
      M2    | Square metre
      M3    | Cubic metre
      PACK  | Pack
      PAIR  | Pair
      ROLL  | Roll
      SHEET | Sheet
      STAGE | Stage payment
      THOU  | Thousand
      TONNE | Tonne`,
  ).map((unit, i) => ({ id: 1 + i, ...unit }));
}

export function vatRates(): VatRate[] {
  return rowsOf(
    { vatCode: Number, vatCodeText: String, vatRatePercentage: Number, vatRelated: numberOrNone },
    `
       0 | Zero rated                         | 0    | 0
       1 | Standard rate                      | 20   | 0
       2 | Exempt                             | 0    | 0
       5 | Reduced rate                       | 5    | 0
       9 | Outside the scope of VAT           | 0    | 0
      17 | Standard rate until 2011           | 17.5 | 0
      20 | Reverse charge, standard rate      | 20   | 1
      25 | Reverse charge, reduced rate       | 5    | 5
      29 | Reverse charge, nothing to account | 0    | 1
      90 | Margin scheme                      | 0    |`,
  );
}
