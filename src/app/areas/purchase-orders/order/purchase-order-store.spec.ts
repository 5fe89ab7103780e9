import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { withChanges } from '../../../infrastructure/utils/changes';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { Photo, photoTable } from '../../../services/document/photo';
import { PurchaseOrder, PurchaseOrderLine } from './purchase-order';
import { PurchaseOrderStore } from './purchase-order-store';

let database: MarloDatabaseService;
let store: PurchaseOrderStore;

const anOrder = (change: Partial<PurchaseOrder>) =>
  Object.assign(new PurchaseOrder(), { companyUuid: 'company', _isDirty: true }, change);
const descriptions = (order: PurchaseOrder | null) => order?.allLines.map(({ description }) => description);

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  database = await openAppDatabase();
  store = TestBed.inject(PurchaseOrderStore);
  TestBed.inject(MarloCompanyService).setCurrentCompany(a(Company, { uuid: 'company' }));
});

it('reads an order as it was saved: keeps lines marked as deleted, and drops lines that were removed', async () => {
  const lines = [
    a(PurchaseOrderLine, {
      description: 'Sand',
      quantity: 2.5,
      price: 12.5,
      netTotal: 31.25,
      vatCode: 0,
    }),
    a(PurchaseOrderLine, {
      description: 'Digger',
      price: 0.385,
      isDeleted: true,
      serverId: '7',
      _isPlantHire: true,
      itemPlantDuration: 2,
    }),
  ];
  const order = anOrder({ purchaseOrderNumber: '123', variationNumber: 0, allLines: lines });
  const saved = await store.saveOne(order);
  expect(saved).toMatchObject({ _isDirty: false, _isNew: false, purchaseOrderNumber: '123' });
  const read = await store.getOneByPONumber('0000000123');
  expect(read).toEqual({ ...saved, allLines: lines.map(line => ({ ...line, purchaseOrderUuid: order.uuid })) });
  expect(await database.executeSQL('SELECT price, netTotal FROM NewPurchaseOrderLine WHERE isDeleted = 0')).toEqual([
    { price: '12.50', netTotal: 31.25 }, // in the format of installed apps
  ]);

  await store.saveOne(withChanges(read!, { allLines: read!.allLines.slice(1) }));
  expect(descriptions(await store.getOne(order.uuid))).toEqual(['Digger']);
});

it('reads the orders of one company with their lines, and keeps their order when one is saved again', async () => {
  const orderOf = (uuid: string, ...texts: string[]) =>
    anOrder({ uuid, allLines: texts.map(description => a(PurchaseOrderLine, { description })) });
  await store.saveOne(orderOf('a', 'one'));
  await store.saveOne(orderOf('b', 'three'));
  await store.saveOne(orderOf('a', 'one', 'two'));
  await store.saveOne(anOrder({ uuid: 'c', companyUuid: 'another' }));
  await store.move((await store.getOne('b'))!, true);

  expect((await store.getAll()).map(descriptions)).toEqual([['one', 'two'], ['three']]);
  expect((await store.getAll({ sent: false })).map(({ uuid }) => uuid)).toEqual(['a']);
  expect(await store.getAll({ sent: true })).toMatchObject([{ uuid: 'b', _wasMovedManually: true }]);
  expect(await store.getOne('c')).toBeNull();

  const [bare] = await store.getAll({ sent: false, skipChildCollections: true });
  expect(descriptions(bare!)).toEqual([]);
  expect(descriptions(await store.reread(bare!))).toEqual(['one', 'two']);
});

it('keeps the previous version if any part of the new one cannot be written', async () => {
  const order = anOrder({ note: 'old', allLines: [a(PurchaseOrderLine, { description: 'Sand' })] });
  await store.saveOne(order);
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(TestBed.inject(MarloAttachmentService), 'replaceForDocument').mockReturnValue([
    { sql: 'INSERT INTO Attachment (uuid) VALUES (NULL)' },
  ]);
  await expect(store.saveOne(withChanges(order, { note: 'new', allLines: [] }), [])).rejects.toThrow();
  const stored = await store.getOne(order.uuid);
  expect([stored!.note, descriptions(stored)]).toEqual(['old', ['Sand']]);
});

it('deletes an order with its lines and its photos of any type', async () => {
  const order = anOrder({ allLines: [a(PurchaseOrderLine, {}), a(PurchaseOrderLine, { isDeleted: true })] });
  await store.saveOne(order);
  await store.saveOne(anOrder({ allLines: [a(PurchaseOrderLine, {})] }));
  await database.executeTogether(photoTable.replace([a(Photo, { documentUuid: order.uuid })]));
  await store.deleteAll([order.uuid]);
  const left = ['NewPurchaseOrder', 'NewPurchaseOrderLine', 'Attachment'].map(async table => {
    const [row] = await database.executeSQL(`SELECT count(*) AS count FROM ${table}`);
    return row!['count'];
  });
  expect(await Promise.all(left)).toEqual([1, 1, 0]);
});
