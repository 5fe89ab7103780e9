import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { PageLock } from '../../../services/app/page-lock';
import type { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { Delivery, DeliveryNote, deliveryNoteTable, deliveryTable } from '../../deliveries/delivery/delivery';
import { OnHireStore } from '../on-hire/on-hire-store';
import { PlantOffHireKind } from '../sending/plant-off-hire-kind';
import { MarloPlantOffHireService } from './marlo-plant-off-hire.service';
import { PlantOffHireStore } from './plant-off-hire-store';

const answer = vi.fn();
const error = vi.fn();
const warning = vi.fn();
const tell = vi.fn();
const ask = vi.fn(() => Promise.resolve(false));
const success = vi.fn();
const pop = vi.fn(() => Promise.resolve(true));
let companies: MarloCompanyService;
let database: MarloDatabaseService;
let kind: PlantOffHireKind;
let onHire: OnHireStore;
let service: MarloPlantOffHireService;
let store: PlantOffHireStore;

beforeEach(async () => {
  for (const mock of [answer, error, success, warning, pop]) mock.mockClear();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(answer),
      provideToasts({ error, success, warning }),
      { provide: MarloAlertService, useValue: { ask, tell } },
      { provide: NavController, useValue: { navigateForward: vi.fn(), pop } },
    ],
  });
  database = await openAppDatabase();
  companies = await openCompanies();
  kind = TestBed.inject(PlantOffHireKind);
  onHire = TestBed.inject(OnHireStore);
  service = TestBed.inject(MarloPlantOffHireService);
  store = TestBed.inject(PlantOffHireStore);
});

const lineOf = (id: number, more = {}) => ({
  ...{ id, poId: 8971, poLineId: 4, description: 'Digger', itemLineMode: 3, itemPlantDuration: 1 },
  ...{ itemHireStartDate: '2030-05-01T00:00:00', itemHireStartQuantity: 3, itemHireEndDate: '0001-01-01T00:00:00' },
  ...more,
});
const recordOf = (id: number, more = {}) => ({
  ...{
    id,
    poNumber: '0000004271',
    deliveryNumber: `D${id}`,
    purchaseDeliveryRowVersion: 1,
    details: [lineOf(id * 100)],
  },
  ...more,
});
const download = (...deliveriesOnHire: object[]) => {
  answer.mockReturnValue({ DispatchCode: 0, statusCode: 0, deliveriesOnHire });
  return service.refresh();
};

it('replaces the stored plant on hire, and changes no other rows of its tables', async () => {
  const mine = a(Delivery, { companyUuid: companies.currentCompany()!.uuid, poNumber: 'mine' });
  const others = a(Delivery, { companyUuid: 'another', poNumber: 'theirs', _isOffHirePlant: true });
  await database.executeTogether([
    ...deliveryTable.replace([mine, others]),
    ...deliveryNoteTable.replace([mine, others].map(({ uuid }) => a(DeliveryNote, { deliveryUuid: uuid }))),
  ]);
  await download(recordOf(5, { deliveryNote: { note: 'Mind the tank', queryFlag: true } }), recordOf(6), recordOf(7));
  const before = await onHire.getAll();
  expect(before[0]).toMatchObject({
    ...{ id: '5', _isOffHirePlant: true, deliveryNote: { note: 'Mind the tank', queryFlag: true } },
    details: [{ id: '500', poLineId: '4', itemHireEndDate: null }],
  });
  expect(await database.executeSQL('SELECT sum(isPlantHire) AS hired FROM DeliveryLine')).toEqual([{ hired: 3 }]);

  // The first record has a new line but no note; the second one has only its id and no lines.
  await download(recordOf(5, { details: [lineOf(500), lineOf(501)] }), { id: 6, details: [] });
  const after = await onHire.getAll();
  expect(after.map(({ uuid }) => uuid)).toEqual(before.slice(0, 2).map(({ uuid }) => uuid));
  expect(after).toMatchObject([
    { deliveryNote: before[0]!.deliveryNote, details: [{}, {}] },
    { poNumber: '', details: [] },
  ]);
  expect(after[0]!.details[0]!.uuid).toBe(before[0]!.details[0]!.uuid);

  await download();
  expect(await onHire.getAll()).toEqual([]);
  const rows = await database.executeSQL(
    'SELECT poNumber, count(DeliveryNote.uuid) AS notes FROM Delivery LEFT JOIN DeliveryNote ON deliveryUuid = Delivery.uuid GROUP BY 1',
  );
  expect(rows).toEqual([{ poNumber: 'mine', notes: 1 }, { poNumber: 'theirs', notes: 1 }]); // prettier-ignore
  expect(await database.executeSQL('SELECT * FROM DeliveryLine')).toEqual([]);
});

it.each([
  ['has no list', { DispatchCode: 0, statusCode: 0 }],
  ['is a refusal', { DispatchCode: 0, statusCode: 1, statusMessage: 'Busy' }],
  ['lacks the lines of a record', { DispatchCode: 0, statusCode: 0, deliveriesOnHire: [{ id: 5 }] }],
])('shows an error and keeps the stored list if the reply %s', async (_, reply) => {
  await download(recordOf(5));
  answer.mockReturnValue(reply);
  await expect(service.refresh()).rejects.toThrow();
  expect(await onHire.getAll()).toHaveLength(1);
  expect(error).toHaveBeenCalledOnce();
});

/** Takes this quantity of the first record's plant off hire, as the user would. */
async function takeOff(quantity: number | null): Promise<Delivery> {
  await enter(quantity);
  await service.validateAndSave();
  return service.current()!;
}

async function enter(quantity: number | null): Promise<void> {
  await service.openFor((await onHire.getAll())[0]!);
  const [line] = service.current()!.details;
  service.editLine(line!, { itemHireEndQuantity: quantity });
  service.editLine(service.current()!.details[0]!, { itemHireEndDate: '2030-05-10' });
}

it('stores an off-hire only if a quantity has been entered', async () => {
  await download(recordOf(5, { details: [lineOf(500), lineOf(501)] }));
  await takeOff(null);
  expect(error).toHaveBeenCalledWith("Something's not right...", "You don't appear to have Off-Hired anything");
  expect([await store.getAll(), pop.mock.calls]).toEqual([[], []]);

  await takeOff(2);
  expect(await store.getAll()).toMatchObject([
    { _isInOutbox: true, details: [{ itemHireEndQuantity: 2, quantityDeliveredThis: 20 }, { itemHireEndQuantity: 0 }] },
  ]);
  expect([success.mock.calls, pop.mock.calls]).toEqual([[['All Done!', 'Changes saved successfully']], [[]]]);

  await takeOff(3); // opens the same one again
  expect(await store.getAll()).toMatchObject([{ details: [{ itemHireEndQuantity: 3 }, {}] }]);
});

it('updates an unsent off-hire after a download, and keeps what is saved or sent at the same time', async () => {
  await download(recordOf(5));
  const offHire = await takeOff(2);
  const corrected = [lineOf(500, { itemHireStartDate: '2030-05-06' })];
  await download(recordOf(5, { deliveryNumber: 'corrected', details: corrected }));
  const updated = { uuid: offHire.uuid, deliveryNumber: 'corrected', details: [{ quantityDeliveredThis: 10 }] };
  expect(await store.getAll({ sent: false })).toMatchObject([updated]);

  const update = () => store.updateUnsent(read => withChanges(read, { deliveryNumber: 'updated' }));
  const edited = (await store.getOne(offHire.uuid))!;
  const details = edited.details.map(line => withChanges(line, { itemHireEndReference: 'Collected' }));
  await Promise.all([update(), store.saveOne(withChanges(edited, { details }))]);
  await Promise.all([update(), store.markSent([offHire.uuid])]);
  expect(await store.getAll()).toMatchObject([
    { deliveryNumber: 'updated', _hasBeenSent: true, details: [{ itemHireEndReference: 'Collected' }] },
  ]);
});

it('opens plant with its latest data, and updates an open off-hire after a download', async () => {
  await download(recordOf(5));
  const [listed] = await onHire.getAll();
  await download(recordOf(5, { purchaseDeliveryRowVersion: 2 }));
  await service.openFor(listed!);
  expect(service.current()).toMatchObject({ purchaseDeliveryRowVersion: 2 });

  service.editLine(service.current()!.details[0]!, { itemHireEndQuantity: 2 });
  await download(recordOf(5, { purchaseDeliveryRowVersion: 3, details: [lineOf(500, { itemHireStartQuantity: 2 })] }));
  await service.validateAndSave();
  expect(await store.getAll()).toMatchObject([
    { purchaseDeliveryRowVersion: 3, details: [{ itemHireStartQuantity: 2, itemHireEndQuantity: 2 }] },
  ]);
});

it('asks before it discards changes, but not after a download or a save', async () => {
  await download(recordOf(5));
  await service.openFor((await onHire.getAll())[0]!);
  await download(recordOf(5, { deliveryNumber: 'corrected' }));
  expect(service.current()).toMatchObject({ deliveryNumber: 'corrected' });
  expect(await service.mayLeave()).toBe(true);
  await takeOff(1);
  expect(await service.mayLeave()).toBe(true);
  expect(ask).not.toHaveBeenCalled();

  await enter(2);
  await download(recordOf(5));
  expect(await service.mayLeave()).toBe(false);
  expect(service.current()).toMatchObject({ details: [{ itemHireEndQuantity: 2 }] });
});

it('closes an off-hire that is being saved when a download ends', async () => {
  await download(recordOf(5));
  await enter(1);
  const records = await onHire.getAll();
  vi.spyOn(onHire, 'getAll').mockImplementationOnce(() => {
    void service.validateAndSave();
    return Promise.resolve(records);
  });
  await download(recordOf(5));
  expect(pop).toHaveBeenCalledOnce();
  expect(await service.mayLeave()).toBe(true);
});

async function isLocked(): Promise<boolean> {
  await service.openFor((await onHire.getAll())[0]!);
  return service.isReadOnly();
}

it.each(['stays in Sent Items', 'is deleted'])(
  'locks plant whose off-hire was sent until its new figures are downloaded, even if the off-hire %s',
  async fate => {
    await download(recordOf(5));
    const { uuid } = await takeOff(1);
    expect(await isLocked()).toBe(false);
    await store.markSent([uuid]);
    if (fate === 'is deleted') await store.deleteAll([uuid]);
    expect(await isLocked()).toBe(true);
    await download(recordOf(5)); // requested before the back office had counted it
    expect(await isLocked()).toBe(true);
    await download(recordOf(5, { purchaseDeliveryRowVersion: 2 }));
    expect(await isLocked()).toBe(false);
  },
);

it('keeps plant locked after a download that lacked it once, until its off-hire returns to the outbox', async () => {
  await download(recordOf(5));
  const offHire = await takeOff(1);
  await store.markSent([offHire.uuid]);
  await download();
  await download(recordOf(5));
  expect(await isLocked()).toBe(true);
  await kind.move(offHire, false);
  await store.deleteAll([offHire.uuid]);
  expect(await isLocked()).toBe(false);
});

it('changes nothing if an off-hire is moved to the outbox by mistake and back', async () => {
  await download(recordOf(5));
  const { uuid } = await takeOff(1);
  await store.markSent([uuid]);
  const counted = recordOf(5, { purchaseDeliveryRowVersion: 2, details: [lineOf(500, { itemHireStartQuantity: 2 })] });
  await download(counted);
  const sent = (await store.getOne(uuid))!;
  await kind.move(sent, false);
  await kind.move((await store.getOne(uuid))!, true);
  expect(await store.getOne(uuid)).toEqual(sent);
  await download();
  await download(counted);
  expect(await isLocked()).toBe(false);
});

it('does not lock plant whose new figures arrived while its off-hire was being sent', async () => {
  await download(recordOf(5));
  const { uuid } = await takeOff(1);
  await TestBed.inject(PageLock).during(() => download(recordOf(5, { purchaseDeliveryRowVersion: 2 })));
  await store.markSent([uuid]);
  expect(await isLocked()).toBe(false);
});

it('locks plant whose off-hire was moved to Sent Items by hand until the next download, unless it has been counted', async () => {
  await download(recordOf(5));
  const offHire = await takeOff(1);
  await kind.move(offHire, true);
  expect(await isLocked()).toBe(true);
  await download(recordOf(5));
  expect(await isLocked()).toBe(false);

  await kind.move(offHire, false);
  await download(recordOf(5, { purchaseDeliveryRowVersion: 2 })); // it had arrived, but its reply was lost
  await kind.move(offHire, true);
  expect(await isLocked()).toBe(false);
});

it('updates an off-hire that has returned to the outbox when it is opened or sent, and shows that it was moved', async () => {
  await download(recordOf(5));
  const { uuid } = await takeOff(1);
  await store.markSent([uuid]);
  await download(recordOf(5, { purchaseDeliveryRowVersion: 2 }));
  const sent = (await store.getOne(uuid))!;
  await kind.move(sent, false);
  const [item] = await kind.list(false);
  expect(item!.remarks).toMatchObject([{ text: 'Was moved manually' }]);
  expect(await isLocked()).toBe(false);
  const updated = { _hasBeenSent: false, purchaseDeliveryRowVersion: 2 };
  expect(service.current()).toMatchObject(updated);
  await kind.open(sent); // as a list still shows it
  expect(service.current()).toMatchObject(updated);
  expect(await kind.prepare([item!.document])).toMatchObject([updated]);
  await store.markSent([uuid]);
  expect(await isLocked()).toBe(true);
});

it.each([
  ['saved', takeOff],
  ['open', enter],
])('warns if plant of the %s off-hire has gone back already, but only once', async (_, take) => {
  await download(recordOf(5));
  await take(2);
  const oneLeft = recordOf(5, { details: [lineOf(500, { itemHireStartQuantity: 1 })] });
  await download(oneLeft);
  await download(oneLeft);
  expect(warning).toHaveBeenCalledOnce();
  expect(String(warning.mock.lastCall)).toContain('Delivery D5.');
});

it('keeps what was sent when an off-hire returns to the outbox although its plant has gone back', async () => {
  await download(recordOf(5, { details: [lineOf(500), lineOf(501)] }));
  const { uuid } = await takeOff(3);
  await store.markSent([uuid]);
  await download(recordOf(5, { purchaseDeliveryRowVersion: 2, details: [lineOf(501)] }));
  expect(warning).not.toHaveBeenCalled();
  const sent = (await store.getOne(uuid))!;
  await kind.move(sent, false);
  expect((await store.getOne(uuid))!.details).toEqual(sent.details);
});

it('does not send an off-hire whose plant is no longer on hire, and tells the user', async () => {
  await download(recordOf(5, { deliveryDate: null }), recordOf(6));
  await takeOff(1);
  expect(await kind.createRequest(await store.getAll(), companies.currentCompany()!)).toMatchObject({
    deliveries: [{ deliveryDate: '0001-01-01T00:00:00.000Z', details: [{ itemHireEndQuantity: 1 }] }],
  });
  await download(recordOf(5, { details: [lineOf(501)] }));
  expect(String(warning.mock.lastCall)).toContain('Delivery D5');
  expect(await kind.prepare(await store.getAll())).toEqual([]);
  expect(String(tell.mock.lastCall)).toContain('Delivery D5 will not be sent');
});
