import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay } from '../../../infrastructure/utils/dates';
import { type Html, html } from '../../../infrastructure/utils/html';
import { uuid } from '../../../infrastructure/utils/uuid';
import { type Delivery, type DeliveryLine, DeliveryNote } from '../../deliveries/delivery/delivery';
import { calculateThisQty } from '../../deliveries/delivery/hire-quantity';

/** A new off-hire of plant on hire, of which nothing has come off yet. */
export function createOffHire(onHire: Delivery): Delivery {
  const offHire = withChanges(onHire, { uuid: uuid() });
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

/** An off-hire as if the user had begun it with what is on hire now. What they have entered stays. */
export function renewOffHire(offHire: Delivery, onHire: Delivery): Delivery {
  const entered = new Map(offHire.details.map(line => [line.id, line]));
  const renewed = createOffHire(onHire);
  return withChanges(renewed, {
    uuid: offHire.uuid,
    deliveryNote: offHire.deliveryNote,
    details: renewed.details.map(line =>
      renewLine(withChanges(line, { deliveryUuid: offHire.uuid }), entered.get(line.id)),
    ),
  });
}

function renewLine(line: DeliveryLine, entered: DeliveryLine | undefined): DeliveryLine {
  if (!entered) return line;
  const { uuid, itemHireEndDate, itemHireEndQuantity, itemHireEndReference } = entered;
  const renewed = withChanges(line, { uuid, itemHireEndDate, itemHireEndQuantity, itemHireEndReference });
  return itemHireEndDate || itemHireEndQuantity ? calculateThisQty(renewed, true) : renewed;
}

/**
 * What opens for plant on hire: the off-hire that waits in the outbox, if there is one. After one has been sent the plant
 * is locked, and shows what came off, until the back office's new figures are here.
 */
export function offHireToOpen(onHire: Delivery, unsent: readonly Delivery[], sent: readonly Delivery[]): Delivery {
  const waiting = unsent.find(({ id }) => id === onHire.id);
  if (waiting) return waiting;
  const version = onHire.purchaseDeliveryRowVersion;
  const locking = sent.find(
    ({ id, purchaseDeliveryRowVersion }) => id === onHire.id && purchaseDeliveryRowVersion >= version,
  );
  return locking ? withChanges(onHire, { _isLocked: true, details: locking.details }) : createOffHire(onHire);
}

/** Works out the hire of each line with a date, as a change of its date would. */
export function withHireUpToDate(offHire: Delivery): Delivery {
  const details = offHire.details.map(line => (line.itemHireEndDate ? calculateThisQty(line, true) : line));
  return withChanges(offHire, { details });
}

export function isReadOnly({ _isLocked, _hasBeenSent }: Delivery): boolean {
  return _isLocked || _hasBeenSent;
}

/** How what comes off hire compares with what went on; nothing where there is nothing to compare. */
export function quantityOffHireClass({ itemHireStartQuantity, itemHireEndQuantity }: DeliveryLine): string {
  if (itemHireEndQuantity === null && !itemHireStartQuantity) return '';
  const remaining = itemHireStartQuantity - (itemHireEndQuantity ?? 0);
  if (!remaining) return 'as-expected';
  return remaining > 0 ? 'under-delivered' : 'over-delivered';
}

/** What the user should know of a line's dates. It can be saved all the same. */
export function findOddity({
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
