import type { Page } from '@playwright/test';
import type { PracticeServer } from '../back-office/server.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import type { PushNotification } from '../src/app/platform/push-service.ts';
import { alert, answer, choose, closeToast, pressBackKey, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const home = (page: Page) => page.locator('app-home');
const approvals = (page: Page) => page.locator('app-approvals-list');

/** For an order that awaits Sarah's approval in the first company. */
const approval: PushNotification = {
  title: 'Approvals',
  body: 'Lola <b>Okafor</b> needs your approval.',
  additionalData: {
    mloType: '1',
    CompanyID: '1',
    TransactionType: 'p/order',
    Number: '0000004305',
    Amount: '748.80',
  },
  actionButtons: [
    { id: '1', text: 'Approve' },
    { id: '2', text: 'Reject' },
    { id: '3', text: 'Open' },
  ],
};

const diaryEntryOf = (companyId: number): PushNotification => ({
  body: 'Your diary has changed.',
  additionalData: { mloType: '2', CompanyID: String(companyId), DiaryID: '2' },
});

async function start(page: Page, { office }: PracticeServer): Promise<void> {
  await startAs(page, 'sarah');
  await expect.poll(() => office.push.listeners).toBe(1);
}

/** Closes the app, so that tapping a notification starts it. */
async function close(page: Page, { office }: PracticeServer): Promise<void> {
  await page.goto('about:blank');
  await expect.poll(() => office.push.listeners).toBe(0);
}

test('a notification opens the approval of an order, with the app open or closed', async ({ page, server }) => {
  const { push } = server.office;
  await start(page, server);
  push.send(approval);
  await expect(alert(page).locator('.alert-message')).toHaveText(
    'Lola <b>Okafor</b> needs your approval.\n\nType: Purchase Order\n\nAmount: £748.80',
    { useInnerText: true },
  );
  await expect(alert(page).getByRole('button')).toHaveText(['Approve', 'Reject', 'Open', 'Dismiss']);
  await answer(page, 'Dismiss');

  push.tap(approval, '2');
  await expect(approvals(page)).toBeVisible();
  await expect(alert(page)).toContainText('Reject');
  push.send(diaryEntryOf(2)); // for another company, so opening it closes the question
  await alert(page).getByRole('button', { name: 'Open Diary' }).click();
  await expect(page.locator('app-my-diary')).toBeVisible();
  await expect(alert(page)).toHaveCount(0);

  await close(page, server);
  push.tap(approval);
  await page.goto('/?ionic:animated=false');
  await expect(page.locator('app-approval-preview')).toContainText('4305');
});

test('a notification opens its page after a phone has closed the app and reopened it on another page', async ({
  page,
  server,
}) => {
  await start(page, server);
  await close(page, server);
  await page.goto('/settings?ionic:animated=false');
  await expect.poll(() => server.office.push.listeners).toBe(1);
  server.office.push.tap(diaryEntryOf(1));
  await expect(page.locator('app-my-diary')).toBeVisible();
  await pressBackKey(page);
  await expect(home(page).getByText('Sarah Whitmore')).toBeVisible();
});

test('a tapped notification asks before discarding unsaved changes', async ({ page, server }) => {
  const { push } = server.office;
  await start(page, server);
  await home(page).getByText('Purchase Orders', { exact: true }).click();
  await page.getByRole('button', { name: 'Add a Purchase Order...' }).click();
  await choose(page, 'Contract', 'Q1042');
  await expect(page.getByRole('button', { name: 'Variation: Main contract works' })).toBeVisible();
  push.tap(approval, '3');
  await expect(alert(page)).toContainText('This Purchase Order has not yet been saved.');
  await answer(page, 'Cancel');
  await expect(page.locator('ion-toast')).toContainText('The notification was not opened');
  await expect(page.getByRole('button', { name: 'Contract: Q1042' })).toBeVisible();

  push.tap(approval, '2');
  await alert(page).getByRole('button', { name: 'Delete' }).click();
  await alert(page).getByRole('button', { name: 'Reject' }).click();
  const reason = alert(page).getByPlaceholder('Enter reason...');
  await reason.fill('Ask for the new price list');
  push.tap(approval, '3');
  await alert(page).filter({ hasText: 'Leave This Field?' }).getByRole('button', { name: 'Cancel' }).click();
  await expect(reason).toHaveValue('Ask for the new price list');
  push.tap(approval, '3');
  await alert(page).getByRole('button', { name: 'Leave' }).click();
  await expect(page.locator('app-approval-preview')).toContainText('4305');
});

test("a notification switches to its own company, and the home page back to the user's", async ({ page, server }) => {
  const { push } = server.office;
  const companyOf = () => server.received(Endpoint.getApprovals).at(-1)?.body['companyId'];
  await start(page, server);
  push.tap({ ...approval, additionalData: { ...approval.additionalData, CompanyID: '2' } }, '3');
  await expect(toast(page)).toContainText("Couldn't find an Approval Record");
  expect(companyOf()).toBe(2);
  await closeToast(page);
  await pressBackKey(page);
  await expect(home(page).getByText('Aldercote Construction Ltd')).toBeVisible();

  push.tap({ ...approval, additionalData: { ...approval.additionalData, CompanyID: '77' } });
  await expect(toast(page)).toContainText('The notification you tapped refers to an unknown dataset');
  await closeToast(page);
  await expect(home(page).getByText('Aldercote Construction Ltd')).toBeVisible();
});

test('an order that waits for its number is not opened after a notification has switched the company', async ({
  page,
  server,
}) => {
  const { push, companies } = server.office;
  companies[0]!.companyParameters.amendPurchaseOrderNumbers = true;
  await start(page, server);
  await home(page).getByText('Purchase Orders', { exact: true }).click();
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getNextPurchaseOrderNumber).delay(reply.promise);
  await page.getByRole('button', { name: 'Add a Purchase Order...' }).click();
  await answer(page, 'Continue');
  await expect.poll(() => server.received(Endpoint.getNextPurchaseOrderNumber)).toHaveLength(1);
  push.tap(diaryEntryOf(2));
  await expect(page.locator('app-my-diary')).toBeVisible();

  reply.resolve();
  await expect.poll(() => server.received(Endpoint.releasePurchaseOrderNumber)).toHaveLength(1);
  expect(server.received(Endpoint.releasePurchaseOrderNumber)[0]!.body['companyId']).toBe(1);
  await expect(page.locator('app-my-diary')).toBeVisible();
  await expect(toast(page)).toHaveCount(0);
});

test('a tapped notification opens its page while a request gets no reply, or a list of actions is open', async ({
  page,
  server,
}) => {
  const { push, companies } = server.office;
  companies[0]!.companyParameters.amendOpportunityNumbers = true;
  await start(page, server);
  await home(page).getByText('Opportunities', { exact: true }).click();
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getNextOpportunityNumber).delay(reply.promise);
  await page.getByRole('button', { name: 'Add Opportunity' }).click();
  await answer(page, 'Continue');
  await expect.poll(() => server.received(Endpoint.getNextOpportunityNumber)).toHaveLength(1);
  push.tap({ body: '', additionalData: { mloType: '5', CompanyID: '1', OpporID: '601' } });
  const editor = page.locator('mlo-opportunity-editor');
  await expect(editor).toContainText('0000000812');

  await editor.getByRole('button', { name: 'Actions' }).click();
  await expect(page.locator('mlo-action-picker')).toBeVisible();
  push.tap(diaryEntryOf(1));
  await expect(page.locator('app-my-diary')).toBeVisible();
  reply.resolve();
});

test('notifications open diary entries, opportunities and tasks, but not deleted ones', async ({ page, server }) => {
  const { push } = server.office;
  const about = (mloType: string, ids: object): PushNotification => ({
    body: 'Something has changed. Tap for more info',
    additionalData: { mloType, CompanyID: '', ...ids },
  });
  await start(page, server);
  push.send(about('4', { OpporID: '1' }));
  await expect(alert(page).locator('.alert-message')).toHaveText('Something has changed.');
  await expect(alert(page).getByRole('button')).toHaveText(['Close']);
  await answer(page, 'Close');

  push.send(about('2', { DiaryID: '2' }));
  await answer(page, 'Open Diary');
  await expect(page.locator('app-my-diary .active')).toContainText('Site meeting, Horton St 3-17');

  push.send(about('5', { OpporID: '601' }));
  await answer(page, 'Open Opportunity');
  await expect(page.locator('mlo-opportunity-editor')).toContainText('0000000812');
  push.tap(about('5', { OpporID: '1' })); // deleted in the meantime
  await expect(toast(page)).toContainText('Opportunity Not Found');
  await closeToast(page);

  // The next notification doesn't wait until a task list has been found.
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getContracts).delay(reply.promise);
  push.tap(about('7', { TaskListID: '8002' }));
  await expect(page.locator('ion-loading')).toContainText('Looking for Task List...');
  push.tap(about('3', {}));
  await expect(page.locator('app-my-diary')).toBeVisible();
  reply.resolve();

  push.tap(about('7', { TaskListID: '8001', TaskID: '10002' }));
  await expect(page.locator('mlo-task-edit')).toContainText('Site set-up and welfare cabins');
  push.tap(about('7', { TaskListID: '8001', TaskID: '0' })); // the list itself
  await answer(page, 'Discard');
  await expect(page.locator('mlo-task')).toHaveCount(7);
  await expect(page.locator('mlo-task-edit')).toHaveCount(0);
  push.tap(about('6', { TaskListID: '8001', TaskID: '10002' }));
  await expect(home(page).getByText('Sarah Whitmore')).toBeVisible();
});

test('shows an error for an unknown notification type and stays on the page', async ({ page, server }) => {
  const { push } = server.office;
  await start(page, server);
  for (const additionalData of [undefined, {}, { mloType: '8' }]) {
    push.tap({ title: 'Offer', body: 'Free <img src=x onerror=alert(1)>', additionalData });
    await expect(toast(page)).toContainText('A notification was received, but was not understood.');
    await expect(page.locator('ion-toast')).toContainText('Free <img');
    await page.locator('ion-toast').getByRole('button', { name: 'Close' }).click();
    await closeToast(page);
  }
  await execute(page, 'DELETE FROM Identity');
  await close(page, server);
  push.tap(approval);
  await page.goto('/?ionic:animated=false');
  await expect(home(page).getByRole('button', { name: 'Get Started' })).toBeVisible();
  await expect.poll(() => server.office.push.listeners).toBe(1);
  await expect(page).toHaveURL(/home/);
});

test('push notifications can be tested, switched off and on again', async ({ page, server }) => {
  await start(page, server);
  await expect.poll(() => server.received(Endpoint.registerPushToken)).toHaveLength(1);
  await home(page).getByText('App Settings').click();
  const settings = page.locator('app-settings');
  await settings.locator('ion-segment-button', { hasText: 'Account' }).click();
  const test = async (kind: string) => {
    await settings.getByText('Test Notification System').click();
    await alert(page).getByRole('button', { name: kind }).click();
  };
  await test('Informational');
  await expect(toast(page)).toContainText('Push Notifications configured successfully.');
  await expect(settings.getByText('Test Sent. You should see a notification shortly.')).toBeVisible();
  await closeToast(page);
  await test('Actionable');
  await alert(page).getByRole('button', { name: 'Action 2' }).click();
  await expect(alert(page)).toContainText('You tapped Action 2.');
  await answer(page, 'Close');

  const control = settings.getByRole('switch', { name: 'Enable Notifications' });
  await control.click();
  await answer(page, 'Cancel');
  await expect(control).toBeChecked();
  await control.click();
  await answer(page, 'Turn Off');
  await expect.poll(() => server.office.push.listeners).toBe(0);
  await expect(settings.getByRole('button', { name: 'Test Notification System' })).toBeDisabled();
  await control.click();
  await answer(page, 'Subscribe...');
  await expect.poll(() => server.received(Endpoint.registerPushToken)).toHaveLength(2);
  await expect.poll(() => server.office.push.listeners).toBe(1);

  for (const device of server.office.devices.values()) delete device.pushToken; // the relay has forgotten it
  await test('Informational');
  await expect(settings.getByText("Couldn't send test.")).toBeVisible();
});
