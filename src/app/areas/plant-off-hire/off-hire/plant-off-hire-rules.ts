import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import { compare } from '../../../infrastructure/utils/money';
import { uuid } from '../../../infrastructure/utils/uuid';
import { type Delivery, type DeliveryLine, DeliveryNote } from '../../deliveries/delivery/delivery';
import { calculateThisQty } from '../../deliveries/delivery/hire-quantity';

/** A new off-hire for plant on hire, with nothing taken off yet. */
export function createOffHire(onHire: Delivery): Delivery {
  const offHire = withChanges(onHire, { uuid: uuid(), _isLocked: false, _wasMovedManually: false });
  return withChanges(offHire, {
    deliveryNote: withChanges(new DeliveryNote(), {
      deliveryUuid: offHire.uuid,
      note: onHire.deliveryNote?.note ?? '',
      queryFlag: onHire.deliveryNote?.queryFlag ?? false,
    }),
    details: onHire.details.map(line =>
      withChanges(line, {
        uuid: uuid(),
        deliveryUuid: offHire.uuid,
        itemHireEndDate: null,
        itemHireEndQuantity: null,
        itemHireEndReference: '',
      }),
    ),
  });
}

/**
 * The off-hire with its plant as it is on hire now, and what the user has entered. Stays as it is if it has been sent,
 * or if its delivery is no longer on hire.
 */
export function withLatestPlant(offHire: Delivery, plantOnHire: readonly Delivery[]): Delivery {
  const onHire = plantOnHire.find(({ companyUuid, id }) => companyUuid === offHire.companyUuid && id === offHire.id);
  if (!onHire || isReadOnly(offHire)) return offHire;
  const entered = new Map(offHire.details.map(line => [line.id, line]));
  const updated = createOffHire(onHire);
  return withChanges(updated, {
    uuid: offHire.uuid,
    _isDirty: offHire._isDirty,
    _wasMovedManually: offHire._wasMovedManually,
    deliveryNote: offHire.deliveryNote,
    details: updated.details.map(line =>
      withEntered(withChanges(line, { deliveryUuid: offHire.uuid }), entered.get(line.id)),
    ),
  });
}

function withEntered(line: DeliveryLine, entered: DeliveryLine | undefined): DeliveryLine {
  if (!entered) return line;
  const { uuid, itemHireEndDate, itemHireEndQuantity, itemHireEndReference } = entered;
  const updated = withChanges(line, { uuid, itemHireEndDate, itemHireEndQuantity, itemHireEndReference });
  return itemHireEndDate || itemHireEndQuantity ? calculateThisQty(updated, true) : updated;
}

/** Whether some of the plant that the user took off hire is no longer on hire after the update. */
export function losesPlant(offHire: Delivery, { details }: Delivery): boolean {
  const left = new Map(details.map(({ id, itemHireStartQuantity }) => [id, itemHireStartQuantity]));
  return offHire.details.some(({ id, itemHireStartQuantity, itemHireEndQuantity }) => {
    const takenOff = Math.min(itemHireEndQuantity ?? 0, itemHireStartQuantity);
    return compare(takenOff, left.get(id) ?? 0) > 0;
  });
}

export function takesPlantOff({ details }: Delivery): boolean {
  return details.some(({ itemHireEndQuantity }) => itemHireEndQuantity);
}

/**
 * The off-hire to open for an item on hire: the one waiting in the outbox, or else a new one. Once an off-hire has been
 * sent, the item is locked until the back office's new figures have been downloaded, and shows the quantities sent.
 */
export function offHireToOpen(onHire: Delivery, unsent: readonly Delivery[], sent: readonly Delivery[]): Delivery {
  const isForIt = ({ id }: Delivery) => id === onHire.id;
  const waiting = unsent.find(isForIt);
  if (waiting) return waiting;
  const offHire = createOffHire(onHire);
  if (!onHire._isLocked) return offHire;
  return withChanges(offHire, { _isLocked: true, details: sent.findLast(isForIt)?.details ?? offHire.details });
}

export function isReadOnly({ _isLocked, _hasBeenSent }: Delivery): boolean {
  return _isLocked || _hasBeenSent;
}

/** CSS class for the quantity taken off hire compared with the quantity on hire; empty if neither is known. */
export function quantityOffHireClass({ itemHireStartQuantity, itemHireEndQuantity }: DeliveryLine): string {
  if (itemHireEndQuantity === null && !itemHireStartQuantity) return '';
  const difference = compare(itemHireEndQuantity ?? 0, itemHireStartQuantity);
  if (difference === 0) return 'as-expected';
  return difference < 0 ? 'under-delivered' : 'over-delivered';
}

/** Warns about a missing or impossible off-hire date. The line can still be saved. */
export function findDateWarning({
  itemHireStartDate,
  itemHireEndDate,
  itemHireEndQuantity,
}: DeliveryLine): Html | undefined {
  if (!itemHireEndQuantity || itemHireEndQuantity < 0) return undefined;
  if (!itemHireEndDate) return html`<strong>Date</strong> is required.`;
  return localDay(itemHireEndDate) < localDay(itemHireStartDate)
    ? html`<strong>Off-Hire Date</strong> cannot be before <strong>On-Hire Date</strong>.`
    : undefined;
}
