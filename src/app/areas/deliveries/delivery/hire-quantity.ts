import { PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { withChanges } from '../../../infrastructure/utils/changes';
import { daysBetween, localDay, weekdaysBetween } from '../../../infrastructure/utils/dates';
import { toFiveDecimals } from '../../../infrastructure/utils/money';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';

/** What a line says of the plant that it hires. */
export interface Hire {
  itemPlantDuration: PurchaseOrderPlantDuration | null;
  itemHireStartDate: string | null;
  itemHireStartQuantity: number | null;
  itemHireEndDate: string | null;
  itemHireEndQuantity: number | null;
  quantityDeliveredThis: number | null;
}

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
export function calculateThisQty<T extends Hire>(line: T, offHireMode: boolean): T {
  const quantity = offHireMode ? line.itemHireEndQuantity : line.itemHireStartQuantity;
  const startsToday = !offHireMode && quantity && stringIsNullOrEmpty(line.itemHireStartDate);
  const itemHireStartDate = startsToday ? localDay(new Date()) : line.itemHireStartDate;
  const days = calculateNumberOfDays({ ...line, itemHireStartDate });
  const quantityDeliveredThis = toFiveDecimals((days * (quantity ?? 0)) / calculatePlantMultiplier(line));
  const changes: Partial<Hire> = { itemHireStartDate, quantityDeliveredThis };
  return withChanges(line, changes as Partial<T>);
}

export function calculatePlantMultiplier({ itemPlantDuration }: Hire): number {
  return daysCharged[itemPlantDuration ?? 0] ?? 1;
}

/** Both the first and the last day count. Without a start there are none. */
export function calculateNumberOfDays(line: Hire): number {
  const { fiveDayWeek, workDays } = PurchaseOrderPlantDuration;
  const countsWeekdays = line.itemPlantDuration === fiveDayWeek || line.itemPlantDuration === workDays;
  const days = countsWeekdays ? workDayCount(line) : daysBetween(line.itemHireStartDate ?? '', endOf(line)) + 1;
  return Math.max(days || 0, 0);
}

/** Weekdays, and the last day whatever day it is. */
export function workDayCount(line: Hire): number {
  return weekdaysBetween(line.itemHireStartDate ?? '', endOf(line)) + 1;
}

function endOf({ itemHireEndDate }: Hire): Date | string {
  return itemHireEndDate || new Date();
}
