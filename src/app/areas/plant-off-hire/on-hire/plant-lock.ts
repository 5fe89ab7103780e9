import type { Rows, Statement } from '../../../infrastructure/database/sql';
import { type Delivery, deliveryTable, plantOffHireTable } from '../../deliveries/delivery/delivery';

/**
 * Locks the plant of off-hires that are in Sent Items now, or unlocks it if they have returned to the outbox. Skips
 * plant with a higher version than its off-hire: its figures have been downloaded since, and may include the off-hire
 * already. The lock is stored with the plant, so it stays when the off-hire is deleted.
 */
export function lockPlantOf({ condition, values }: Rows, isByHand: boolean): Statement {
  return {
    sql: `UPDATE ${deliveryTable.name} AS plant SET isLocked = offHire.hasBeenSent, wasMovedManually = ?
      FROM (SELECT * FROM ${plantOffHireTable.name} WHERE ${condition}) AS offHire
      WHERE plant.isOffHirePlant = 1 AND plant.companyUuid = offHire.companyUuid AND plant.id = offHire.id
        AND plant.purchaseDeliveryRowVersion <= offHire.purchaseDeliveryRowVersion`,
    values: [Number(isByHand), ...values],
  };
}

/**
 * Whether plant is still locked after a download. `before` is the plant as it was stored or, if the last download
 * lacked it, the off-hire that was sent. The lock ends when the version rises. If the user moved the off-hire to Sent
 * Items by hand, any download ends it: the back office may have counted the off-hire long ago, so the version may never
 * rise.
 */
export function isStillLocked(before: Delivery, downloadedVersion: number): boolean {
  const wasLocked = before._isLocked || before._hasBeenSent;
  return wasLocked && !before._wasMovedManually && downloadedVersion <= before.purchaseDeliveryRowVersion;
}
