import { computed, inject, Service } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { type UserContext, UserContexts } from '../../../services/account/user-context';
import { PageLock } from '../../../services/app/page-lock';
import { DocumentEditor } from '../../../services/document/document-editor';
import type { Delivery, DeliveryLine } from '../../deliveries/delivery/delivery';
import { calculateThisQty } from '../../deliveries/delivery/hire-quantity';
import { OnHireStore } from '../on-hire/on-hire-store';
import {
  isReadOnly,
  losesPlant,
  offHireToOpen,
  renewOffHire,
  takesPlantOff,
  withHireUpToDate,
} from './plant-off-hire-rules';
import { PlantOffHireStore } from './plant-off-hire-store';

/** Edits the open off-hire, and updates the unsent ones when the plant on hire is downloaded. */
@Service()
export class MarloPlantOffHireService extends DocumentEditor<Delivery> {
  private readonly contexts = inject(UserContexts);
  private readonly navigation = inject(NavController);
  private readonly onHire = inject(OnHireStore);
  private readonly pageLock = inject(PageLock);
  protected readonly store = inject(PlantOffHireStore);

  /** The page of the open off-hire. */
  private page?: UserContext;
  readonly isReadOnly = computed(() => !this.current() || isReadOnly(this.current()!));

  /** Downloads the plant on hire and updates unsent off-hires to match. What the user entered stays. */
  async refresh(): Promise<void> {
    console.log('PLANT LIST: Refreshing...');
    await this.onHire.download();
    await this.renewUnsent();
    console.log('PLANT LIST: Refresh Complete!');
  }

  /**
   * Updates off-hires before they are opened or sent, as downloads skip those that were in Sent Items. One whose plant is
   * no longer on hire stays as it was sent, since the user may have moved it to the outbox by mistake.
   */
  async renewAll(offHires: readonly Delivery[]): Promise<Delivery[]> {
    const renew = await this.renewal();
    return offHires.map(offHire => {
      const renewed = renew(offHire);
      return losesPlant(offHire, renewed) ? offHire : renewed;
    });
  }

  /** Updates the off-hires in the outbox, and the open one, from the stored plant on hire. */
  private async renewUnsent(): Promise<void> {
    if (this.pageLock.isLocked()) return; // off-hires must not change while they are being sent
    const renew = await this.renewal();
    await this.storing?.catch(() => false); // updated during a save, the off-hire would seem to have been edited again
    const reduced = new Set<string>();
    const renewAndCheck = (offHire: Delivery) => {
      const renewed = renew(offHire);
      if (losesPlant(offHire, renewed)) reduced.add(offHire.deliveryNumber);
      return renewed;
    };
    const isOpen = this.page?.isSamePage(); // if not, the user has saved the off-hire or doesn't want it
    const renewOpen = isOpen ? renewAndCheck : renew;
    if (!this.isReadOnly()) this.open.update(open => open && { ...open, document: renewOpen(open.document) });
    // The version stays until the off-hire is opened or sent. If it turns out to have arrived already, and the user moves it
    // to Sent Items, it must not lock plant with a newer version.
    await this.store.renewUnsent(offHire =>
      withChanges(renewAndCheck(offHire), { purchaseDeliveryRowVersion: offHire.purchaseDeliveryRowVersion }),
    );
    if (!reduced.size) return;
    this.toasts.warning(
      'No Longer On Hire',
      html`Plant that you took off hire is no longer on hire in Brimley. Before you send it, please check your Plant
        Off-Hire of Delivery ${[...reduced].join(', ')}.`,
    );
  }

  /** Loads the plant on hire, and returns the function that updates an off-hire from it. */
  private async renewal(): Promise<(offHire: Delivery) => Delivery> {
    const records = new Map((await this.onHire.getAll()).map(record => [keyOf(record), record]));
    return offHire => {
      const record = records.get(keyOf(offHire));
      return record ? renewOffHire(offHire, record) : offHire;
    };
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
    const [renewed] = await this.renewAll([offHire]);
    await this.setCurrent(isReadOnly(offHire) ? offHire : withHireUpToDate(renewed!));
    await this.navigation.navigateForward('/off-hire');
    this.page = this.contexts.capture();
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

/** Back-office ids are only unique within a company. */
function keyOf({ companyUuid, id }: Delivery): string {
  return `${companyUuid} ${id}`;
}
