import type { Browser, Page } from '@playwright/test';
import type { PracticeServer } from '../back-office/server.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, closeToast, enter, pullDown, tapOption, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { raiseOrder } from './orders.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-approvals-list');
const row = (page: Page, number: string) => list(page).locator('app-approval-row').filter({ hasText: number });
const preview = (page: Page) => page.locator('app-approval-preview');
const attachments = (page: Page) => page.locator('app-approval-attachments');
const goHome = (page: Page) => page.locator('ion-back-button:visible').click();

async function openApprovals(page: Page): Promise<void> {
  await page.locator('app-home').getByText('Document List').click();
  await expect(list(page).locator('app-approval-row').first()).toBeVisible();
}

async function pick(page: Page, action: string): Promise<void> {
  const picker = page.locator('mlo-action-picker');
  await picker.getByRole('button', { name: action, exact: true }).click();
  await expect(picker).toHaveCount(0);
}

async function act(page: Page, number: string, action: string): Promise<void> {
  await row(page, number).locator('ion-item').click();
  await pick(page, action);
}

/** Confirms an action and enters a note for it. */
async function confirm(page: Page, action: string, note = '', button = 'Confirm'): Promise<void> {
  await alert(page).getByRole('button', { name: action, exact: true }).click(); // the next question follows at once
  await alert(page).getByRole('textbox').fill(note);
  await answer(page, button);
}

async function refresh(page: Page): Promise<void> {
  await expect(page.locator('app-toast')).toHaveCount(0);
  const content = list(page).locator('ion-content');
  await content.evaluate(element => (element as unknown as { scrollToTop(): Promise<void> }).scrollToTop());
  await pullDown(page, content);
  await expect(list(page).locator('ion-refresher')).not.toHaveClass(/refresher-active/);
}

async function startOnAnotherDevice(browser: Browser, { url }: PracticeServer, user: 'daniel'): Promise<Page> {
  const context = await browser.newContext({ baseURL: url });
  const page = await context.newPage();
  await startAs(page, user);
  return page;
}

test('an order is sent, held for approval, recalled, changed in the outbox and sent again', async ({
  page,
  server,
}) => {
  const { office } = server;
  const { itemReferences } = office.booksOf(1).contracts[0]!.variations[0]!;
  Object.assign(
    itemReferences.find(({ itemReference }) => itemReference === 'BLOCK')!,
    { previousQty: 0, previousCost: 0 },
  );
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Purchase Orders', { exact: true }).click();
  await raiseOrder(page, 'Barkston Brick Company', 'BLOCK', '90');
  await goHome(page);
  const outbox = page.locator('app-outbox');
  const sendAll = async () => {
    await outbox.getByRole('button', { name: 'Send All' }).click();
    await answer(page, 'Send');
    await expect(toast(page)).toContainText('All Sent Successfully');
    await closeToast(page);
  };
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  await sendAll();
  await goHome(page);

  await openApprovals(page);
  await expect(row(page, '4311')).toContainText('DHEPWORTH');
  await act(page, '4311', 'Download Details');
  await expect(preview(page)).toContainText('Dense concrete blocks');
  await preview(page).getByRole('button', { name: 'Actions' }).click();
  await pick(page, 'Recall');
  await expect(alert(page)).toContainText('make it available for edit on');
  server.next(Endpoint.performApprovalAction).cut('during'); // the app has to check whether the recall succeeded
  await answer(page, 'Recall');
  await expect(alert(page)).toContainText('Document 0000004311 recalled successfully.');
  await expect(preview(page)).toHaveCount(0);
  await expect(row(page, '4311')).toHaveCount(0);
  expect(office.booksOf(1).approvals.some(({ documentNumber }) => documentNumber === '0000004311')).toBe(false);
  await answer(page, 'Go There...');

  await expect(outbox).toContainText('Recalled from Approvals');
  await outbox.getByText('4311').click();
  await page.getByRole('tab', { name: 'Lines' }).click();
  const lines = page.locator('app-purchase-order-lines');
  await lines.getByText('Dense concrete blocks').click();
  await enter(page, 'Quantity', '80');
  await page.getByRole('button', { name: 'Done' }).click();
  await lines.getByRole('button', { name: 'Save' }).click();
  await expect(toast(page)).toContainText('saved successfully');
  await closeToast(page);
  await sendAll();

  const order = office.booksOf(1).purchaseOrders.find(({ poNumber }) => poNumber === '0000004311')!;
  expect(await execute(page, 'SELECT serverId, itemReference, quantity FROM NewPurchaseOrderLine')).toEqual(
    order.details.map(({ id, itemRef, quantityOrdered }) => ({
      serverId: String(id),
      itemReference: itemRef,
      quantity: quantityOrdered,
    })),
  );
  expect(order.details).toMatchObject([{ quantityOrdered: 80 }]);
  expect(office.booksOf(1).approvals.at(-1)).toMatchObject({ documentNumber: '0000004311' });
});

test('an order recalled from a notification for another company is in the outbox of that company', async ({
  page,
  server,
}) => {
  const { push } = server.office;
  await startAs(page, 'sarah');
  await expect.poll(() => push.listeners).toBe(1);
  const additionalData = { mloType: '1', CompanyID: '2', TransactionType: 'P/ORDER', Number: '0000000774' };
  push.tap({ body: 'Needs your approval', additionalData });
  await preview(page).getByRole('button', { name: 'Actions' }).click();
  await pick(page, 'Recall');
  await answer(page, 'Recall');
  await answer(page, 'Go There...');
  await expect(page.locator('app-outbox')).toContainText('774');
});

test('two users act on the same document, and the second is told that it has changed', async ({
  page,
  browser,
  server,
}) => {
  await startAs(page, 'sarah');
  await openApprovals(page);
  const other = await startOnAnotherDevice(browser, server, 'daniel');
  await openApprovals(other);

  await act(page, '4305', 'Approve');
  await confirm(page, 'Approve', 'Two doors only');
  await expect(toast(page)).toContainText('Your Approval was processed successfully');

  await act(other, '4305', 'Reject');
  await confirm(other, 'Reject', '   ', 'Reject');
  await expect(toast(other)).toContainText('A Rejection Note is required');
  await closeToast(other);
  await act(other, '4305', 'Reject');
  await confirm(other, 'Reject', 'We have doors', 'Reject');
  await expect(toast(other)).toContainText('0000004305 has been changed by another user');
  await closeToast(other);
  await expect(row(other, '4305')).toContainText('SWHITMORE');

  await refresh(other);
  await expect(row(other, '4305')).toContainText('DHEPWORTH');
  await act(other, '4305', 'Approval Chain');
  await expect(other.locator('app-approval-history ion-item')).toHaveText([
    /Sarah Whitmore\s*Two doors only\s*Approved/,
    /Daniel Hepworth\s*Pending/,
  ]);
  await other.locator('app-approval-history').getByRole('button', { name: 'Close' }).click();
  await act(other, '4305', 'Final Approve');
  await confirm(other, 'Final Approve');
  await expect(toast(other)).toContainText('Your Final Approval was processed successfully');
  await other.context().close();

  const email = async (address: string) => {
    await act(page, '4309', 'Send Email');
    await alert(page).getByRole('button', { name: 'Email', exact: true }).click();
    await alert(page).getByRole('textbox').fill(address);
    await alert(page).getByRole('button', { name: 'Confirm...' }).click();
  };
  await email('holroyd');
  await expect(toast(page)).toContainText('holroyd is not a valid email address');
  await closeToast(page);
  await email('sales@holroyd.example');
  await alert(page).getByRole('button', { name: 'Send', exact: true }).click();
  await expect(toast(page)).toContainText('Brimley processed the request successfully');
  await closeToast(page);
  await act(page, '4309', 'Complete');
  await answer(page, 'Complete');
  await expect(toast(page)).toContainText('Your Completion was processed successfully');
  await refresh(page);
  await expect(toast(page)).toContainText('A document was removed from the Approvals process');
  await expect(row(page, '4309')).toHaveCount(0);
});

test('lines over budget are highlighted and explained, if the back office supports that @ios', async ({
  page,
  server,
}) => {
  await startAs(page, 'sarah');
  await openApprovals(page);
  await act(page, 'AIR/771', 'Download Details');
  const over = preview(page).locator('.over-budget');
  await expect(over).toHaveText([/Quantity\s*12 \(DAY\)/, /Cost\s*4920/, /Rate\s*410/]);
  await over.first().click();
  const why = page.locator('mlo-approval-error');
  await expect(why).toContainText('Total To Date');
  await expect(why).toContainText('the total Quantity processed exceeds the ordered Quantity.');
  await why.getByRole('button', { name: 'Close' }).click();
  await expect(why).toHaveCount(0);

  // Even with large text on a small phone, the document's details leave room for its lines and buttons.
  await page.setViewportSize({ width: 320, height: 568 });
  await page.evaluate(() => void (document.documentElement.style.fontSize = '200%'));
  await expect(preview(page).locator('app-approval-line').first()).toBeInViewport();
  await expect(preview(page).getByRole('button', { name: 'Actions' })).toBeInViewport({ ratio: 1 });
  await preview(page).getByRole('button', { name: 'Close' }).click();
  await expect(preview(page)).toHaveCount(0);

  // An older back office, without support for budgets.
  server.office.version = '25.0.1';
  await goHome(page);
  await page.reload();
  await openApprovals(page);
  await act(page, 'GB-0093', 'Download Details');
  await expect(preview(page)).toContainText('£12,480.00');
  await expect(over).toHaveCount(0);
  await preview(page).getByRole('tab', { name: 'Approve' }).click();
  await confirm(page, 'Approve');
  await expect(preview(page)).toHaveCount(0);
  await expect(toast(page)).toContainText('Document Actioned');
});

test('documents and their downloaded attachments are available offline', async ({ page, context, server }) => {
  server.office.booksOf(1).approvals[0]!.companyName = '<img src=x onerror=alert(1)>';
  await startAs(page, 'sarah');
  await openApprovals(page);
  await act(page, '4271', 'Attachment List');
  const files = attachments(page).locator('mlo-approval-attachment');
  await expect(files).toHaveCount(3);
  server.next(Endpoint.downloadBrimleyAttachment).answer({ DispatchCode: 0, statusCode: 0, fileContent: '<html>' });
  await files.first().locator('ion-item').click();
  await expect(toast(page)).toContainText('empty or damaged');
  await closeToast(page);
  const opened = context.waitForEvent('page');
  await files.first().locator('ion-item').click();
  await (await opened).close();
  await expect(files.first()).toContainText('Downloaded');
  await expect(files.last()).toContainText('Tap to download'); // another file with the same name
  await attachments(page).getByRole('button', { name: 'Close' }).click();
  await act(page, '4271', 'Download Details');
  await expect(preview(page)).toContainText('<img src=x');
  await preview(page).getByRole('button', { name: 'Close' }).click();
  await expect(preview(page)).toHaveCount(0);

  await context.setOffline(true);
  await goHome(page);
  await openApprovals(page);
  await expect(page.locator('ion-toast')).toContainText('Failed to update Document List');
  await act(page, '4271', 'Attachment List');
  const openedAgain = context.waitForEvent('page');
  await files.first().locator('ion-item').click();
  await (await openedAgain).close();
  await attachments(page).getByRole('button', { name: 'Close' }).click();
  await expect(attachments(page)).toHaveCount(0);
  await act(page, '4305', 'Attachment List');
  await expect(toast(page)).toContainText('Offline');
  await closeToast(page);
  await expect(attachments(page)).toContainText('(not downloaded)');
  await attachments(page).getByRole('button', { name: 'Close' }).click();

  await tapOption(row(page, '4271').locator('ion-item-sliding'), 'Remove');
  await answer(page, 'Remove');
  await expect(row(page, '4271')).toHaveCount(0);
  await context.setOffline(false);
  await refresh(page);
  await expect(row(page, '4271')).toBeVisible();
});
