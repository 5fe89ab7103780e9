import { PurchaseOrderPlantDuration } from '../../../infrastructure/enums/orders';
import { DeliveryLine } from './delivery';
import { calculateThisQty } from './hire-quantity';

const { notDuration, days, sevenDayWeek, thirtyDayMonth, fiveDayWeek, workDays } = PurchaseOrderPlantDuration;

const aLine = (change: Partial<DeliveryLine>) =>
  Object.assign(new DeliveryLine(), { quantityDeliveredThis: 99 }, change);

beforeEach(() => vi.useFakeTimers({ now: new Date('2023-05-12T22:30:00Z') })); // a Friday, half past eleven at night
afterEach(() => vi.useRealTimers());

it.each([
  // 1 May 2023 was a Monday.
  { period: days, from: '2023-05-01', to: '2023-05-10', quantity: 2, hire: 20 },
  { period: sevenDayWeek, from: '2023-05-01', to: '2023-05-14', quantity: 1, hire: 2 },
  { period: thirtyDayMonth, from: '2023-05-01', to: '2023-05-10', quantity: 1, hire: 0.33333 },
  { period: thirtyDayMonth, from: '2023-05-01', to: '2023-05-10', quantity: 2, hire: 0.66667 },
  { period: fiveDayWeek, from: '2023-05-01', to: '2023-05-12', quantity: 3, hire: 6 },
  { period: workDays, from: '2023-05-05', to: '2023-05-08', quantity: 1, hire: 2 },
  { period: workDays, from: '2023-05-06', to: '2023-05-07', quantity: 1, hire: 1 },
  { period: workDays, from: '2023-05-06', to: '2023-05-06', quantity: 1, hire: 1 },
  { period: workDays, from: '2023-05-13', to: '2023-05-12', quantity: 1, hire: 1 },
  { period: workDays, from: '2023-05-15', to: '2023-05-12', quantity: 1, hire: 0 },
  { period: notDuration, from: '2023-05-01', to: '2023-05-10', quantity: 1, hire: 10 },
  { period: 42, from: '2023-05-01', to: '2023-05-10', quantity: 1, hire: 10 },
  { period: days, from: '2023-05-10', to: '2023-05-09', quantity: 1, hire: 0 },
  { period: days, from: '2023-05-10', to: '2023-05-03', quantity: 1, hire: 0 },
  { period: days, from: '2023-05-01', to: '2023-05-10', quantity: -2, hire: -20 },
  { period: days, from: '2023-05-01', to: '2023-05-10', quantity: null, hire: 0 },
  { period: days, from: '2023-05-01', to: 'soon', quantity: 1, hire: 0 },
  { period: days, from: null, to: '2023-05-10', quantity: 1, hire: 0 },
  { period: workDays, from: '', to: '2023-05-10', quantity: 1, hire: 0 },
  // In summer time, a picked day is stored as 23:00 UTC on the day before.
  { period: days, from: '2023-05-09T00:00:00', to: '2023-05-09T23:00:00.000Z', quantity: 1, hire: 2 },
  // Over the night on which the clocks went forward.
  { period: days, from: '2023-03-25', to: '2023-03-27', quantity: 1, hire: 3 },
  // Still on hire: up to today.
  { period: days, from: '2023-05-11', to: null, quantity: 1, hire: 2 },
  { period: fiveDayWeek, from: '2023-05-08', to: '', quantity: 1, hire: 1 },
])('taking $quantity off hire ($from to $to, period $period) gives $hire', ({ period, from, to, quantity, hire }) => {
  const line = aLine({
    itemPlantDuration: period as PurchaseOrderPlantDuration,
    itemHireStartDate: from,
    itemHireStartQuantity: 7, // must not matter
    itemHireEndDate: to,
    itemHireEndQuantity: quantity,
  });
  expect(calculateThisQty(line, true)).toEqual({ ...line, quantityDeliveredThis: hire });
});

it.each([
  { period: days, quantity: 4, from: null, startsOn: '2023-05-12', hire: 4 },
  { period: fiveDayWeek, quantity: 4, from: ' ', startsOn: '2023-05-12', hire: 0.8 },
  { period: days, quantity: 0, from: null, startsOn: null, hire: 0 },
  { period: days, quantity: 4, from: '2023-05-11', startsOn: '2023-05-11', hire: 8 },
])('$quantity on hire from "$from" starts on $startsOn, gives $hire', ({ period, quantity, from, startsOn, hire }) => {
  const line = aLine({
    itemPlantDuration: period,
    itemHireStartDate: from,
    itemHireStartQuantity: quantity,
    itemHireEndQuantity: 7,
  });
  expect(calculateThisQty(line, false)).toEqual({
    ...line,
    itemHireStartDate: startsOn,
    quantityDeliveredThis: hire,
  });
});
