import { computed, inject, Service } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { PageLock } from '../../../services/app/page-lock';
import { DocumentEditor } from '../../../services/document/document-editor';
import type { Delivery, DeliveryLine } from '../../deliveries/delivery/delivery';
import { calculateThisQty } from '../../deliveries/delivery/hire-quantity';
import { OnHireStore } from '../on-hire/on-hire-store';
import { isReadOnly, losesPlant, offHireToOpen, takesPlantOff, withLatestPlant } from './plant-off-hire-rules';
import { PlantOffHireStore } from './plant-off-hire-store';

/** Edits the open off-hire, and updates the unsent ones when the plant on hire is downloaded. */
@Service()
export class MarloPlantOffHireService extends DocumentEditor<Delivery> {
  private readonly navigation = inject(NavController);
  private readonly onHire = inject(OnHireStore);
  private readonly pageLock = inject(PageLock);
  protected readonly store = inject(PlantOffHireStore);

  readonly isReadOnly = computed(() => !this.current() || isReadOnly(this.current()!));

  /** Downloads the plant on hire and updates unsent off-hires to match. What the user entered stays. */
  async refresh(): Promise<void> {
    console.log('PLANT LIST: Refreshing...');
    await this.onHire.download();
    await this.updateUnsent();
    console.log('PLANT LIST: Refresh Complete!');
  }

  /**
   * Updates off-hires that are about to be opened or sent: they may have been in Sent Items during the last download,
   * which skipped them there. One that would lose plant stays as it is, since only a download warns the user about
   * that.
   */
  async updateAll(offHires: readonly Delivery[]): Promise<Delivery[]> {
    const plantOnHire = await this.onHire.getAll();
    return offHires.map(offHire => {
      const updated = withLatestPlant(offHire, plantOnHire);
      return losesPlant(offHire, updated) ? offHire : updated;
    });
  }

  /** Updates the open off-hire and those in the outbox after a download, and warns if they lose plant. */
  private async updateUnsent(): Promise<void> {
    if (this.pageLock.isLocked()) return; // off-hires must not change while they are being sent
    const plantOnHire = await this.onHire.getAll();
    // A running save would take the update for another edit, and leave the page open. It reports its own errors.
    await this.storing?.catch(() => false);
    const update = (offHire: Delivery) => withLatestPlant(offHire, plantOnHire);
    const current = this.current();
    this.open.update(open => open && { ...open, document: update(open.document) });
    const unsent = await this.store.updateUnsent(update);
    // The open off-hire counts only if it has unsaved changes. Otherwise, it is in the outbox as well or has been
    // closed.
    const edited = current?._isDirty ? [current] : [];
    const reduced = [...edited, ...unsent].filter(offHire => losesPlant(offHire, update(offHire)));
    if (!reduced.length) return;
    const numbers = new Set(reduced.map(({ deliveryNumber }) => deliveryNumber));
    this.toasts.warning(
      'No Longer On Hire',
      html`Plant that you took off hire is no longer on hire in Brimley. Before you send it, please check your Plant
        Off-Hire of Delivery ${[...numbers].join(', ')}.`,
    );
  }

  /** Opens the off-hire for a listed item. Reads the item again, as a download may have updated it. */
  async openFor(listed: Delivery): Promise<void> {
    const [onHire, unsent, sent] = await Promise.all([
      this.onHire.getOne(listed.uuid),
      this.store.getAll({ sent: false }),
      this.store.getAll({ sent: true }),
    ]);
    await this.openOffHire(offHireToOpen(onHire ?? listed, unsent, sent));
  }

  async openOffHire(offHire: Delivery): Promise<void> {
    const [updated] = await this.updateAll([offHire]);
    await this.setCurrent(updated!);
    await this.navigation.navigateForward('/off-hire');
  }

  /** Edits a line. A new off-hire date or quantity also changes the hire to be charged. */
  editLine({ uuid }: DeliveryLine, changes: Partial<DeliveryLine>): void {
    const changesHire = 'itemHireEndDate' in changes || 'itemHireEndQuantity' in changes;
    this.edit(draft => {
      const place = draft.details.findIndex(line => line.uuid === uuid);
      const edited = withChanges(this.current()!.details[place]!, changes);
      draft.details[place] = changesHire ? calculateThisQty(edited, true) : edited;
    });
  }

  protected mayBeSaved(offHire: Delivery): Promise<boolean> {
    if (!takesPlantOff(offHire)) {
      this.toasts.error("Something's not right...", "You don't appear to have Off-Hired anything");
      return Promise.resolve(false);
    }
    this.edit(({ details }) => details.forEach(line => void (line.itemHireEndQuantity ??= 0)));
    return Promise.resolve(true);
  }

  protected tellSaved(): void {
    this.toasts.success('All Done!', 'Changes saved successfully');
  }

  explainLock(): Promise<void> {
    return this.alerts.tell(
      'Locked Delivery',
      html`When a <em>partial</em> Plant Off-Hire is sent back to Brimley, the item is locked on-device until you refresh
        the list of Plant On Hire. <br /><br />
        To off-hire additional plant from this item, you will need to refresh the list on the
        <strong>Plant On Hire</strong> tab.`,
    );
  }
}
