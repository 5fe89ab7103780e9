import { PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { withChanges } from '../../../infrastructure/utils/changes';
import { daysBetween, localDay, weekdaysBetween } from '../../../infrastructure/utils/dates';
import { toFiveDecimals } from '../../../infrastructure/utils/money';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { DeliveryLine } from './delivery';

/** The days that one unit of a hire period is charged for, where it is more than one. */
const daysCharged: Partial<Record<PurchaseOrderPlantDuration, number>> = {
  [PurchaseOrderPlantDuration.sevenDayWeek]: 7,
  [PurchaseOrderPlantDuration.thirtyDayMonth]: 30,
  [PurchaseOrderPlantDuration.fiveDayWeek]: 5,
};

/**
 * Works out the hire to be charged: up to its end, or to today while the plant is on hire. Off hire it is that of the
 * quantity taken off. On hire it is that of the quantity put on, which without a date has been put on today.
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

/** Both the first and the last day count. Without a start there are none. */
function calculateNumberOfDays(line: DeliveryLine): number {
  const { fiveDayWeek, workDays } = PurchaseOrderPlantDuration;
  const countsWeekdays = line.itemPlantDuration === fiveDayWeek || line.itemPlantDuration === workDays;
  const days = countsWeekdays ? workDayCount(line) : daysBetween(line.itemHireStartDate ?? '', endOf(line)) + 1;
  return Math.max(days || 0, 0);
}

/** Weekdays, and the last day whatever day it is. */
function workDayCount(line: DeliveryLine): number {
  return weekdaysBetween(line.itemHireStartDate ?? '', endOf(line)) + 1;
}

function endOf({ itemHireEndDate }: DeliveryLine): Date | string {
  return itemHireEndDate || new Date();
}
