import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import {
  PurchaseOrderDocument,
  PurchaseOrderDocumentDetailLine,
  purchaseOrderDocumentDetailLineTable,
  purchaseOrderDocumentTable,
} from '../orders/purchase-order-document';
import { Delivery, DeliveryLine, deliveryLineTable, deliveryTable } from './delivery';
import { countInOrders } from './order-quantities';

it.each([
  { before: 5, lines: [2, 2], sent: 9 },
  { before: 5, lines: [2, null], sent: 7 },
  { before: 0.1, lines: [0.2], sent: 0.3 },
  { before: 1, lines: [-3], sent: -2 },
])('sending $lines changes $before to $sent, and back', async ({ before, lines, sent }) => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  const database = await openAppDatabase();
  const ordersOf = (companyUuid: string) =>
    a(PurchaseOrderDocument, { uuid: `order of ${companyUuid}`, companyUuid, poNumber: '4271' });
  const orderLine = (purchaseOrderUuid: string, lineId: string) =>
    a(PurchaseOrderDocumentDetailLine, {
      uuid: purchaseOrderUuid + lineId,
      purchaseOrderUuid,
      lineId,
      quantityDeliveredPreviously: before,
    });
  const documents = lines.map((_, i) => a(Delivery, { uuid: `delivery ${i}`, companyUuid: 'ours', poNumber: '4271' }));
  const deliveryLines = lines.flatMap((quantityDeliveredThis, i) =>
    ['17', 'unknown'].map(poLineId =>
      a(DeliveryLine, { deliveryUuid: `delivery ${i}`, poLineId, quantityDeliveredThis }),
    ),
  );
  await database.executeTogether([
    ...purchaseOrderDocumentTable.replace([ordersOf('ours'), ordersOf('theirs')]),
    ...purchaseOrderDocumentDetailLineTable.replace([
      orderLine('order of ours', '17'),
      orderLine('order of ours', '18'),
      orderLine('order of theirs', '17'),
    ]),
    ...deliveryTable.replace(documents),
    ...deliveryLineTable.replace(deliveryLines),
  ]);

  const quantities = async () =>
    (await database.executeSQL('SELECT quantityDeliveredPreviously AS quantity FROM PurchaseOrderDetailLine')).map(
      ({ quantity }) => quantity,
    );
  const uuids = documents.map(({ uuid }) => uuid);
  const move = (isSent: boolean) =>
    database.executeTogether([
      countInOrders(deliveryTable, deliveryLineTable, uuids, isSent),
      { sql: 'UPDATE Delivery SET hasBeenSent = ?', values: [Number(isSent)] },
    ]);
  await move(true);
  await move(true); // moved already
  expect(await quantities()).toEqual([sent, before, before]);
  await move(false);
  expect(await quantities()).toEqual([before, before, before]);
});
