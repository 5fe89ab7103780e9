import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideToasts } from '../../../../testing/toasts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { uuid } from '../../../infrastructure/utils/uuid';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloTabsService } from '../../../services/document/marlo-tabs.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import {
  PurchaseOrderDocument,
  PurchaseOrderDocumentDetailLine,
  purchaseOrderDocumentDetailLineTable,
  purchaseOrderDocumentTable,
} from '../orders/purchase-order-document';
import { DeliveryKind } from '../sending/delivery-kind';
import { Delivery, DeliveryLine } from './delivery';
import { DeliveryStore } from './delivery-store';
import { MarloDeliveryService } from './marlo-delivery.service';

const tabs = { open: vi.fn(), close: vi.fn() };
const error = vi.fn();
const success = vi.fn();
let deliveries: MarloDeliveryService;
let store: DeliveryStore;
let order: PurchaseOrderDocument;

beforeEach(async () => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideToasts({ error, success }),
      { provide: MarloTabsService, useValue: tabs },
    ],
  });
  await openAppDatabase();
  const companyUuid = (await openCompanies()).currentCompany()!.uuid;
  deliveries = TestBed.inject(MarloDeliveryService);
  store = TestBed.inject(DeliveryStore);
  order = a(PurchaseOrderDocument, { uuid: 'order', poNumber: '4271', companyUuid });
  await TestBed.inject(MarloDatabaseService).executeTogether(purchaseOrderDocumentTable.replace([order]));
  await putOnOrder({ lineId: '17', description: 'Sand' });
});

/** Replaces the lines of the order, as a download would. */
function putOnOrder(...lines: Partial<PurchaseOrderDocumentDetailLine>[]): Promise<void> {
  const records = lines.map(line => a(PurchaseOrderDocumentDetailLine, { uuid: uuid(), quantityOrdered: 3, ...line }));
  return TestBed.inject(MarloDatabaseService).executeTogether(
    purchaseOrderDocumentDetailLineTable.replaceChildren('order', records),
  );
}

const enter = (deliveryNumber: string) => deliveries.edit(delivery => void (delivery.deliveryNumber = deliveryNumber));
const deliverAll = () => deliveries.editLines(line => withChanges(line, { quantityDeliveredThis: 3 }));

async function save(deliveryNumber: string): Promise<Delivery> {
  await deliveries.openFor(order);
  return completeAndSave(deliveryNumber);
}

async function completeAndSave(deliveryNumber: string): Promise<Delivery> {
  enter(deliveryNumber);
  deliverAll();
  await deliveries.validateAndSave();
  return (await store.getOne(deliveries.current()!.uuid))!;
}

it('saves a delivery to the outbox, and opens it again from its order until it has been sent', async () => {
  await deliveries.openFor(order);
  deliveries.document()!.edit({ note: 'Two bags torn', isQuery: true });
  await deliveries.validateAndSave();
  expect(String(error.mock.lastCall)).toContain('Delivery Number');
  expect(tabs.close).not.toHaveBeenCalled();

  const saved = await completeAndSave('DN1');
  expect(success).toHaveBeenCalledWith('All Done!', 'Changes saved successfully');
  expect(saved).toMatchObject({
    ...{ _isInOutbox: true, _isDirty: false, purchaseOrderUuid: 'order' },
    deliveryNote: { note: 'Two bags torn', queryFlag: true },
    details: [{ poLineId: '17', quantityDeliveredThis: 3 }],
  });
  const downloadedAnew = withChanges(order, { uuid: 'new key' }); // as the download before lacked it
  for (const listed of [order, downloadedAnew]) {
    await deliveries.openFor(listed);
    expect(deliveries.current()).toEqual(saved);
  }

  await store.markSent([saved.uuid]);
  await deliveries.openFor(order);
  expect(deliveries.current()).toMatchObject({ deliveryNumber: '', details: [{ quantityDeliveredPreviously: 3 }] });
});

it('updates a waiting delivery from its order when it is opened or sent, and keeps what was entered', async () => {
  await putOnOrder({ lineId: '18' }, { lineId: '19' }, { lineId: '20' });
  await deliveries.openFor(order);
  enter('DN1');
  deliveries.editLines(line => withChanges(line, { quantityDeliveredThis: line.poLineId === '20' ? 0 : 2 }));
  await deliveries.validateAndSave();
  const saved = (await store.getOne(deliveries.current()!.uuid))!;

  await putOnOrder({ lineId: '18', quantityDeliveredPreviously: 1 }); // a colleague has delivered one
  const renewed = [
    { poLineId: '18', quantityDeliveredPreviously: 1, quantityDeliveredThis: 2 },
    { poLineId: '19', quantityDeliveredThis: 2 },
  ];
  await deliveries.openFor(order);
  expect(deliveries.current()).toMatchObject({ _isDirty: false, details: renewed });
  expect(await TestBed.inject(DeliveryKind).prepare([saved])).toMatchObject([{ details: renewed }]);
  expect(await store.getAll()).toMatchObject([{ details: renewed }]);
});

const material = { itemLineMode: 2, itemPlantDuration: 0 } as const;
const plantHire = { itemLineMode: 3, itemPlantDuration: 1 } as const;

it.each([
  ['material', material, plantHire, { quantityDeliveredThis: 3 }],
  ['plant hire', plantHire, material, { itemHireStartDate: '2026-01-05', itemHireStartQuantity: 2 }],
])('keeps a quantity of %s if the office has changed the type of its order line', async (_, was, is, entered) => {
  await putOnOrder({ lineId: '18', ...was }, { lineId: '19', ...was });
  await deliveries.openFor(order);
  enter('DN1');
  deliveries.editLines(line => (line.poLineId === '18' ? withChanges(line, entered) : line));
  await deliveries.validateAndSave();
  const saved = (await store.getOne(deliveries.current()!.uuid))!;

  await putOnOrder({ lineId: '18', ...is }, { lineId: '19', ...is });
  const [sent] = await TestBed.inject(DeliveryKind).prepare([saved]);
  expect(sent!.details).toMatchObject([{ ...entered, ...was }, is]);
});

it('asks before it discards changes, but not if a field has only reported its value', async () => {
  const ask = vi.spyOn(TestBed.inject(MarloAlertService), 'ask').mockResolvedValue(false);
  await save('DN1');
  await deliveries.openFor(order);
  enter('DN1');
  deliverAll();
  expect(await deliveries.mayLeave()).toBe(true);
  expect(ask).not.toHaveBeenCalled();

  enter('DN2');
  expect(await deliveries.mayLeave()).toBe(false);
  expect(deliveries.current()).toMatchObject({ deliveryNumber: 'DN2' });
  ask.mockResolvedValue(true);
  expect(await deliveries.mayLeave()).toBe(true);
  await deliveries.openFor(order);
  expect(deliveries.current()).toMatchObject({ deliveryNumber: 'DN1' });
});

it('charges hire up to today when a delivery is opened or sent, without counting that as a change', async () => {
  const hired = { itemLineMode: 3, itemPlantDuration: 1, itemHireStartDate: '2020-05-01', itemHireStartQuantity: 1 };
  const details = [a(DeliveryLine, { ...hired, quantityDeliveredThis: 1 } as Partial<DeliveryLine>)];
  const delivery = a(Delivery, { details });
  await deliveries.openStored(delivery);
  expect(deliveries.current()!.details[0]!.quantityDeliveredThis).toBeGreaterThan(365);
  expect(deliveries.current()!._isDirty).toBe(false);
  const [sent] = await TestBed.inject(DeliveryKind).prepare([delivery]);
  expect(sent!.details[0]!.quantityDeliveredThis).toBeGreaterThan(365);
});

it('does not show a delivery as moved by hand once it has been sent again', async () => {
  const kind = TestBed.inject(DeliveryKind);
  const saved = await save('DN1');
  await kind.markSent([saved]);
  await kind.move(saved, false);
  expect(await kind.list(false)).toMatchObject([{ remarks: [{ text: 'Manually moved from Sent Items' }] }]);
  await kind.open(saved); // as a list still shows it
  expect(deliveries.current()).toMatchObject({ _wasMovedManually: true });
  await kind.markSent([saved]);
  expect(await kind.list(true)).toMatchObject([{ remarks: [] }]);
});

it('does not save a delivery that was sent while it was open, so that it is not sent twice', async () => {
  const saved = await save('DN1');
  await deliveries.openFor(order);
  enter('DN2');
  tabs.close.mockClear();
  await store.markSent([saved.uuid]);
  await deliveries.validateAndSave();
  expect(error).toHaveBeenCalledWith('Already Sent', expect.any(String));
  expect(tabs.close).not.toHaveBeenCalled();
  expect(await store.getOne(saved.uuid)).toMatchObject({ deliveryNumber: 'DN1', _hasBeenSent: true });

  // The same if both happen at once.
  await store.move(saved, false);
  await Promise.allSettled([store.markSent([saved.uuid]), store.saveEdited(saved)]);
  expect(await store.getOne(saved.uuid)).toMatchObject({ _hasBeenSent: true });
});

it('does not close the next page if the user leaves while the delivery is being saved', async () => {
  await save('DN1');
  expect(tabs.close).toHaveBeenCalledOnce();
  enter('DN2');
  const saving = deliveries.validateAndSave();
  expect(await deliveries.mayLeave()).toBe(true);
  await saving;
  expect(tabs.close).toHaveBeenCalledOnce();
});

it('opens a delivery from the outbox even if its order is gone, unless it has no lines', async () => {
  const delivery = await save('DN1');
  tabs.open.mockClear();
  await deliveries.openStored(withChanges(delivery, { poNumber: 'gone' }));
  expect(tabs.open).toHaveBeenCalledTimes(1);
  await deliveries.openStored(a(Delivery, { poNumber: '4271' }));
  expect(deliveries.current()!.details).toMatchObject([{ description: 'Sand' }]);
  await deliveries.openStored(a(Delivery, { poNumber: 'gone' }));
  expect(tabs.open).toHaveBeenCalledTimes(2);
  expect(error).toHaveBeenCalledWith("Can't Open Delivery", expect.any(String));
});
