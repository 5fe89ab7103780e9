import { TestBed } from '@angular/core/testing';
import { Office } from '../../../../back-office/office.ts';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { seededRandom } from '../../../testing/seeded-random';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideOffice } from '../../../testing/practice-office';
import { provideToasts } from '../../../testing/toasts';
import { withChanges } from '../../infrastructure/utils/changes';
import { toFiveDecimals } from '../../infrastructure/utils/money';
import { SendEngine } from '../../services/outbox/send-engine';
import type { Delivery } from '../deliveries/delivery/delivery';
import { deliveryFor, linesFor } from '../deliveries/delivery/delivery-rules';
import { DeliveryStore } from '../deliveries/delivery/delivery-store';
import { MarloDeliveryOrderService } from '../deliveries/orders/marlo-delivery-order.service';
import { DeliveryKind } from '../deliveries/sending/delivery-kind';
import { MarloPlantOffHireService } from '../plant-off-hire/off-hire/marlo-plant-off-hire.service';
import { createOffHire } from '../plant-off-hire/off-hire/plant-off-hire-rules';
import { PlantOffHireStore } from '../plant-off-hire/off-hire/plant-off-hire-store';
import { OnHireStore } from '../plant-off-hire/on-hire/on-hire-store';
import { PlantOffHireKind } from '../plant-off-hire/sending/plant-off-hire-kind';

const quiet = () => undefined;

/** A phone with the orders and plant of Sarah's first company, and a back office that answers it. */
async function start() {
  TestBed.resetTestingModule();
  const office = new Office();
  const faults: string[] = [];
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), provideOffice(office, faults), provideToasts({ error: quiet })],
  });
  const database = await openAppDatabase();
  const company = (await openCompanies()).currentCompany()!;

  const orders = TestBed.inject(MarloDeliveryOrderService);
  const plant = TestBed.inject(MarloPlantOffHireService);
  await orders.refresh();
  await plant.refresh();
  /** The delivered quantities by order line, on this phone and in the back office. */
  const onPhone = async () => {
    const rows = await database.executeSQL(
      'SELECT lineId, quantityDeliveredPreviously AS quantity FROM PurchaseOrderDetailLine',
    );
    return new Map(rows.map(({ lineId, quantity }) => [String(lineId), Number(quantity)]));
  };
  const inOffice = () =>
    new Map(
      office
        .booksOf(company.id)
        .purchaseOrders.flatMap(({ details }) => details.map(line => [String(line.id), line.quantityDelivered ?? 0])),
    );
  return { company, faults, inOffice, onPhone, orders, plant };
}

it('counts every delivery exactly once, in any sequence of sending, moving and downloading', async () => {
  const roll = seededRandom(7);
  const pick = <T>(list: readonly T[]): T | undefined => list[roll(list.length || 1)];
  const aQuantity = () => (roll(25) - 5) / 4; // some are returns

  for (let sequence = 0; sequence < 40; sequence++) {
    const { company, faults, inOffice, onPhone, orders, plant } = await start();
    const kinds = [
      { kind: TestBed.inject(DeliveryKind), store: TestBed.inject(DeliveryStore) },
      { kind: TestBed.inject(PlantOffHireKind), store: TestBed.inject(PlantOffHireStore) },
    ];

    const onHire = { itemHireStartDate: '2030-05-01', itemHireStartQuantity: 1 }; // used for plant only
    const deliver = async () => {
      const order = pick(await orders.getAll())!;
      const delivery = deliveryFor(order);
      const details = linesFor(delivery, await orders.getLines(order.uuid)).map(line =>
        withChanges(line, { ...onHire, quantityDeliveredThis: aQuantity() || 1 }),
      );
      await kinds[0]!.store.saveOne(withChanges(delivery, { deliveryNumber: 'D', details }));
    };
    const takeOffHire = async () => {
      const offHire = createOffHire(pick(await TestBed.inject(OnHireStore).getAll())!);
      const details = offHire.details.map(line =>
        withChanges(line, { itemHireEndQuantity: 0.25, quantityDeliveredThis: aQuantity() }),
      );
      await kinds[1]!.store.saveOne(withChanges(offHire, { details }));
    };
    const send = async () => {
      const { kind, store } = pick(kinds)!;
      const documents = await store.getAll({ sent: false });
      const expected = await onPhone();
      const [result] = await TestBed.inject(SendEngine).send([{ kind, documents }], company);
      if (result!.outcome.isSent) count(documents, expected);
      expect(await onPhone()).toEqual(expected);
    };
    const moveThereAndBack = async () => {
      const { kind, store } = pick(kinds)!;
      const document = pick(await store.getAll({ sent: false }));
      if (!document) return;
      const before = await onPhone();
      await kind.move(document, true);
      await kind.move(document, false);
      expect(await onPhone()).toEqual(before);
    };
    const moveBack = async () => {
      const { kind, store } = pick(kinds)!;
      const document = pick(await store.getAll({ sent: true }));
      if (document) await kind.move(document, false);
    };
    const download = async () => {
      await orders.refresh();
      await plant.refresh();
      await moveBack(); // the downloaded quantities take account of it already
      expect(await onPhone()).toEqual(inOffice());
    };

    const randomActions = [deliver, deliver, takeOffHire, send, moveThereAndBack, moveBack, download];
    for (let step = 0; step < 25; step++) await pick(randomActions)!();
    expect(faults).toEqual([]);
  }
});

/** Adds the delivered quantities of these documents. */
function count(documents: readonly Delivery[], quantities: Map<string, number>): Map<string, number> {
  for (const { poLineId, quantityDeliveredThis } of documents.flatMap(({ details }) => details))
    if (quantities.has(poLineId))
      quantities.set(poLineId, toFiveDecimals(quantities.get(poLineId)! + quantityDeliveredThis!));
  return quantities;
}
