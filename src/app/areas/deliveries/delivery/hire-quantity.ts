import { PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { withChanges } from '../../../infrastructure/utils/changes';
import { daysBetween, localDay, weekdaysBetween } from '../../../infrastructure/utils/dates';
import { toFiveDecimals } from '../../../infrastructure/utils/money';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { DeliveryLine } from './delivery';

/** The days charged per hire period, if more than one. */
const daysCharged: Partial<Record<PurchaseOrderPlantDuration, number>> = {
  [PurchaseOrderPlantDuration.sevenDayWeek]: 7,
  [PurchaseOrderPlantDuration.thirtyDayMonth]: 30,
  [PurchaseOrderPlantDuration.fiveDayWeek]: 5,
};

/**
 * Calculates the hire to charge, up to the end date or, while the plant is on hire, up to today. Counts the quantity
 * taken off hire in `offHireMode`, otherwise the quantity put on hire, from today if no date is set.
 */
export function calculateThisQty(line: DeliveryLine, offHireMode: boolean): DeliveryLine {
  const quantity = offHireMode ? line.itemHireEndQuantity : line.itemHireStartQuantity;
  const startsToday = !offHireMode && quantity && stringIsNullOrEmpty(line.itemHireStartDate);
  const itemHireStartDate = startsToday ? localDay(new Date()) : line.itemHireStartDate;
  const hire = withChanges(line, { itemHireStartDate });
  const charged = (calculateNumberOfDays(hire) * (quantity ?? 0)) / calculatePlantMultiplier(hire);
  return withChanges(hire, { quantityDeliveredThis: toFiveDecimals(charged) });
}

function calculatePlantMultiplier({ itemPlantDuration }: DeliveryLine): number {
  return daysCharged[itemPlantDuration] ?? 1;
}

/** Includes the first and the last day. 0 without a start date. */
function calculateNumberOfDays(line: DeliveryLine): number {
  const { fiveDayWeek, workDays } = PurchaseOrderPlantDuration;
  const countsWeekdays = line.itemPlantDuration === fiveDayWeek || line.itemPlantDuration === workDays;
  const days = countsWeekdays ? workDayCount(line) : daysBetween(line.itemHireStartDate ?? '', endOf(line)) + 1;
  return Math.max(days || 0, 0);
}

/** Weekdays, plus the last day even if it falls on a weekend. */
function workDayCount(line: DeliveryLine): number {
  return weekdaysBetween(line.itemHireStartDate ?? '', endOf(line)) + 1;
}

function endOf({ itemHireEndDate }: DeliveryLine): Date | string {
  return itemHireEndDate || new Date();
}
