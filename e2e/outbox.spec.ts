import type { Page } from '@playwright/test';
import type { PracticeServer } from '../back-office/server.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, closeToast, tapOption, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { raiseOrder } from './orders.ts';
import { startAs } from './sign-in.ts';

const outbox = (page: Page) => page.locator('app-outbox');
const rows = (page: Page) => outbox(page).locator('ion-item-sliding');
const report = (page: Page) => page.locator('app-outbox-error');
const sendAll = (page: Page) => outbox(page).getByRole('button', { name: 'Send All' }).click();

/** Stores orders for ten square metres of blocks on the device, and opens the outbox. */
async function openOutboxWith(page: Page, { office }: PracticeServer, orders: Record<string, string | number>[]) {
  await startAs(page, 'sarah');
  const insert = (table: string, row: object) =>
    execute(page, `INSERT INTO ${table} (${Object.keys(row).join()}) VALUES ('${Object.values(row).join("','")}')`);
  const [company] = await execute(page, 'SELECT uuid FROM Company WHERE id = 1');
  const charged = { contractId: 'c', contractNumber: '1042', contractType: 1, variationNumber: 0, isNew: 0 };
  const { id: supplierId, accountReference, name } = office.booksOf(1).suppliers[0]!;
  const supplier = { uuid: 's', id: supplierId, accountReference, name, companyUuid: company!['uuid'] };
  await insert('Supplier', supplier);
  for (const [i, order] of orders.entries()) {
    await insert('NewPurchaseOrder', {
      ...{
        ...charged,
        uuid: `order ${i}`,
        companyUuid: company!['uuid'],
        hasBeenSent: 0,
        supplierId,
        accountReference,
      },
      ...{ purchaseOrderNumber: `000000500${i}`, orderDate: '2026-03-27', dueDate: '2026-03-30', ...order },
    });
    await insert('NewPurchaseOrderLine', {
      ...{ ...charged, uuid: `line ${i}`, purchaseOrderUuid: `order ${i}`, itemReference: 'BLOCK', isDeleted: 0 },
      ...{ quantity: 10, price: '14.20', netTotal: '142.00', vatCode: 1, vatAmount: '28.40', grossTotal: '170.40' },
    });
  }
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  await expect(rows(page)).toHaveCount(orders.length);
}

async function show(page: Page, place: 'Outbox' | 'Sent Items'): Promise<void> {
  await outbox(page).locator('ion-segment-button', { hasText: place }).click();
  await expect(outbox(page).locator('ion-title')).toHaveText(place);
}

test('orders are created, sent together, and appear in Sent Items and the back office', async ({ page, server }) => {
  const { contracts, purchaseOrders } = server.office.booksOf(1);
  const { itemReferences } = contracts.find(({ contractNumber }) => contractNumber === '1042')!.variations[0]!;
  for (const item of itemReferences) Object.assign(item, { previousQty: 0, previousCost: 0 });
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await raiseOrder(page, 'Calder Aggregates Ltd', 'TYPE1', '3');
  await raiseOrder(page, 'Barkston Brick Company', 'BLOCK', '0.5');
  await raiseOrder(page, 'Airedale Plant Hire Ltd', 'MESH', '2');
  for (const uuid of ['a', 'b'])
    await execute(
      page,
      `INSERT INTO Attachment (uuid, documentUuid, dateTaken, imageData)
      SELECT '${uuid}', uuid, '2026-03-27T09:30:00.000Z', 'data:image/jpeg;base64,/9j/4AAQ' FROM NewPurchaseOrder
      WHERE purchaseOrderNumber = '0000004312'`,
    );
  await page.locator('app-purchase-order-list').getByRole('button', { name: 'back' }).click();
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  await expect(rows(page)).toHaveCount(3);

  await sendAll(page);
  await expect(alert(page)).toContainText('Purchase Orders (3)');
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.sendPurchaseOrderOutbox).delay(reply.promise);
  await answer(page, 'Send');
  await expect(page.locator('ion-loading')).toContainText('Purchase Orders');
  // The user cannot leave while documents are being sent, and messages don't hide the progress.
  await page.evaluate(() => history.back());
  server.office.push.tap({ body: 'Your diary has changed.', additionalData: { mloType: '2' } });
  await expect(page.locator('ion-toast')).toContainText('The notification was not opened');
  server.office.push.send({ body: 'Test', additionalData: { mloType: '0' } });
  await expect(toast(page)).toContainText('Notification Received');
  await closeToast(page);
  await expect(page.locator('ion-loading')).toContainText('Purchase Orders');
  reply.resolve();
  await expect(toast(page)).toContainText('All Sent Successfully');
  await expect(outbox(page).getByText('No Purchase Orders in Outbox')).toBeVisible();
  await closeToast(page);
  await show(page, 'Sent Items');
  await expect(rows(page)).toHaveText([/0000004311\s*Calder/, /0000004312\s*Barkston/, /0000004313\s*Airedale/]);

  const today = new Date().toLocaleDateString('sv');
  const [first, ...others] = purchaseOrders.slice(-3);
  expect(first).toMatchObject({
    ...{ poNumber: '0000004311', poDate: today, headerDueDate: today, internalRef: 'TYPE1 for gate 4' },
    ...{ supplierRef: 'CALDERAG', siteReference: 'Abbotsmoor High', siteAddress1: 'Abbots Lane', siteTown: 'Leeds' },
    ...{ siteAddress2: 'Horsforth', siteCounty: '', sitePostcode: 'LS18 4QT', documentChecked: false, contractType: 1 },
    details: [
      {
        ...{
          contractNumber: '1042',
          voNumber: 0,
          itemRef: 'TYPE1',
          description: 'MOT type 1 sub-base',
          units: 'TONNE',
        },
        ...{ quantityOrdered: 3, itemCostRate: 24.8, itemDiscountTotal: 0, itemVatTotal: 14.88, itemLineType: 'M' },
        ...{ itemDueDate: today, itemPurchaseVatCode: 1 },
      },
    ],
  });
  expect(others).toMatchObject([
    { poNumber: '0000004312', details: [{ itemRef: 'BLOCK', quantityOrdered: 0.5, itemVatTotal: 1.42 }] },
    { poNumber: '0000004313', details: [{ itemRef: 'MESH', quantityOrdered: 2, itemVatTotal: 17.04 }] },
  ]);
  const [request] = server.received(Endpoint.sendPurchaseOrderOutbox);
  expect(request!.body['photoData']).toMatchObject([
    { targetFileName: '0000004312', documentPosition: 1, supplierReference: 'BARKSTON' },
    { targetFileName: '0000004312_2', photo: { imageData: '/9j/4AAQ', dateTaken: '2026-03-27T09:30:00.000Z' } },
  ]);
  // The device updates the used estimates as soon as the orders have been sent.
  await expect
    .poll(() =>
      execute(
        page,
        "SELECT previousQuantity FROM ContractItemRef WHERE itemReference = 'MESH' AND previousQuantity = 2",
      ),
    )
    .not.toEqual([]);
});

test('failures to send are reported, and the orders stay in the outbox', async ({ page, server, context }) => {
  await openOutboxWith(page, server, [{}, {}]);
  const next = () => server.next(Endpoint.sendPurchaseOrderOutbox);
  const failures: [reason: string | RegExp, arrange: () => unknown][] = [
    ['The server said: Order 5 is <locked>', () => next().refuse('Type=1 Comments=Order 5 is <locked>')],
    ['one or more items on this order are out of date', () => next().answer({ statusMessage: 'Estimate Differs' })],
    ["Did not understand the Brimley Server's response", () => next().answer('')],
    ['No message processor handles the requested message type.', () => next().answer({ DispatchCode: 2 })],
    ['An unknown error occurred.', () => page.route('**/96/', route => route.abort(), { times: 1 })],
    ['Please look in Brimley before you send them again.', () => next().cut('during')],
    ['No network connection', () => context.setOffline(true)],
  ];
  for (const [reason, arrange] of failures) {
    await arrange();
    await sendAll(page);
    await answer(page, 'Send');
    await expect(report(page)).toContainText(reason);
    await report(page).getByRole('button', { name: 'Close' }).click();
    await expect(rows(page)).toHaveCount(2);
  }

  // The back office accepted them when the reply was cut off, so the user moves them to Sent Items.
  await context.setOffline(false);
  await rows(page).first().click();
  const header = page.locator('app-purchase-order-header');
  await expect(header).toContainText('May have arrived already');
  await header.getByRole('button', { name: 'Back' }).click();
  await sendAll(page); // while the outbox is still loading again
  await answer(page, 'Send');
  await expect(report(page)).toContainText('Purchase Order 0000005000 already exists');
  await report(page).getByRole('button', { name: 'Close' }).click();
  await tapOption(rows(page).first(), 'Sent', 'start');
  await answer(page, 'Move');
  await expect(toast(page)).toContainText('Moved!');
  await expect(rows(page)).toHaveCount(1);
  await show(page, 'Sent Items');
  await expect(rows(page)).toContainText('Was moved manually');
});

test('two orders that exceed an estimate together are marked, and one can be sent without the other', async ({
  page,
  server,
}) => {
  const { contracts } = server.office.booksOf(1);
  const { itemReferences } = contracts.find(({ contractNumber }) => contractNumber === '1042')!.variations[0]!;
  const sand = itemReferences.find(({ itemReference }) => itemReference === 'SAND')!;
  Object.assign(sand, { estimatedTotalQuantity: 10, previousQty: 0, estimatedTotalCost: null });
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  for (let i = 0; i < 2; i++) await raiseOrder(page, 'Calder Aggregates Ltd', 'SAND', '6');
  await page.locator('app-purchase-order-list').getByRole('button', { name: 'back' }).click();
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();

  await sendAll(page);
  await answer(page, 'Send');
  await expect(toast(page)).toContainText('At least one Purchase Order exceeds the originally estimated quantity.');
  await closeToast(page);
  await expect(rows(page).getByLabel('Needs attention:')).toHaveCount(2);
  await tapOption(rows(page).first(), 'Delete');
  await answer(page, 'Delete');
  await closeToast(page);
  await sendAll(page);
  await answer(page, 'Send');
  await expect(toast(page)).toContainText('All Sent Successfully');
  expect(sand.previousQty).toBe(6);
});

test('a lowered limit flags the orders above it, which are then sent unchecked', async ({ page, server }) => {
  await openOutboxWith(page, server, [{ checkedStatus: 1, emailRequested: 1, emailAddress: 'a@b.example' }, {}]);
  server.office.companies[0]!.companyParameters.purchaseOrderAuthLimit = 170;
  await tapOption(rows(page).first(), 'Send');
  await expect(toast(page)).toContainText('your Authorisation Limit has changed');
  await closeToast(page);
  await tapOption(rows(page).last(), 'Attention', 'start');
  await expect(alert(page)).toContainText('- this order exceeds your authorisation limit');
  await answer(page, 'Close');

  await tapOption(rows(page).first(), 'Send');
  await expect(alert(page)).toContainText('Unchecking will mean this Purchase Order will not be sent via email.');
  await answer(page, 'Uncheck & Send');
  await expect(toast(page)).toContainText('Purchase Order sent successfully');
  await expect(rows(page)).toHaveCount(1);
  const order = server.office.booksOf(1).purchaseOrders.at(-1);
  expect(order).toMatchObject({ poNumber: '0000005000', documentChecked: false });
});

test('a failed e-mail is reported; sent orders can be viewed, moved back to the outbox and cleared', async ({
  page,
  server,
}) => {
  const mailed = { checkedStatus: 1, emailRequested: 1 };
  await openOutboxWith(page, server, [
    { ...mailed, emailAddress: 'a@b.example' },
    { ...mailed, emailAddress: 'a@b.invalid' },
    {},
  ]);
  await sendAll(page);
  await alert(page).getByRole('checkbox', { name: 'Purchase Orders' }).click();
  await alert(page).getByRole('button', { name: 'Send' }).click();
  await expect(toast(page)).toContainText('Please select at least one document type to send');
  await closeToast(page);
  await alert(page).getByRole('checkbox', { name: 'Purchase Orders' }).click();
  await answer(page, 'Send');
  await expect(report(page).locator('ion-item')).toHaveText([
    /Something went wrong/,
    'Sent successfully!',
    'Email failed to send for P/O 0000005001',
  ]);
  await report(page).getByRole('button', { name: 'Close' }).click();

  await show(page, 'Sent Items');
  await rows(page).first().click();
  const header = page.locator('app-purchase-order-header');
  await expect(header.getByLabel('Internal Reference')).toBeDisabled();
  await header.getByRole('button', { name: 'Back' }).click();
  await tapOption(rows(page).last(), 'Outbox', 'start');
  await answer(page, 'Move');
  await expect(rows(page)).toHaveCount(2);

  await expect(toast(page)).toHaveCount(0);
  await outbox(page).getByRole('button', { name: 'Clear' }).click();
  await expect(alert(page)).toContainText('Purchase Orders (2)');
  await answer(page, 'Clear');
  await expect(toast(page)).toContainText('Sent Items cleared');
  await expect(outbox(page).getByText('No Purchase Orders in Sent Items')).toBeVisible();
  expect(await execute(page, 'SELECT uuid FROM NewPurchaseOrder')).toEqual([{ uuid: 'order 2' }]);
});
