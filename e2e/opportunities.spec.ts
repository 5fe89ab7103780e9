import type { Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { answer, choose, closeToast, drag, enter, pressBackKey, tapOption, toast } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-op-list');
const cards = (page: Page) => list(page).locator('mlo-op-details');
const card = (page: Page, text: string) => cards(page).filter({ hasText: text });
const editor = (page: Page) => page.locator('mlo-opportunity-editor');
const tab = (page: Page, name: string) => editor(page).locator('ion-segment-button', { hasText: name }).click();
const press = (page: Page, name: string) => editor(page).getByRole('button', { name, exact: true }).click();
const search = (page: Page, text: string) => list(page).getByRole('searchbox').fill(text);

async function openList(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Opportunities', { exact: true }).click();
  await expect(cards(page).first()).toBeVisible();
}

test('a new opportunity gets a number and a revenue, and is completed as won', async ({ page, server }) => {
  await openList(page);
  const { opportunities } = server.office.booksOf(1);
  await list(page).getByRole('button', { name: 'Add Opportunity' }).click();
  await expect(editor(page).getByText('(Choose a client to show sites)')).toBeVisible();
  await expect(editor(page).getByText('Opportunity Number')).toHaveCount(0); // assigned on saving
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Name, Assigned To, Status, Stage, Client Name are required');
  await closeToast(page);

  await enter(page, 'Opportunity Name', 'Lambing shed');
  await choose(page, 'Assigned To', 'Lucy Okafor');
  await choose(page, 'Status', 'HOT');
  await choose(page, 'Stage', 'VISIT');
  await enter(page, 'Estimated Costs', '99.99');
  await enter(page, 'Estimated Margin', '12.5');
  await expect(editor(page).getByRole('button', { name: 'Estimated Revenue: 112.49' })).toBeVisible();

  await tab(page, 'Client');
  await editor(page).getByRole('checkbox', { name: 'Use Existing Account?' }).click();
  await choose(page, 'Client', 'Ellerby Brothers Farms');
  await expect(editor(page).getByRole('button', { name: 'Client Contact: Ruth Ellerby' })).toBeVisible();
  await tab(page, 'Details');
  await choose(page, 'Site Address', 'Low Ings Farm');
  await expect(editor(page).locator('#siteAddress')).toHaveText(/Low Ings Farm\s+Low Ings Farm\s+Ulleskelf/);

  await tab(page, 'Dates');
  await editor(page).getByRole('button', { name: 'Return Date:' }).click();
  await page.getByRole('button', { name: 'Select Today' }).click();
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  await expect(toast(page)).toHaveCount(0);
  expect(opportunities.at(-1)).toMatchObject({
    ...{ oppNumber: '0000000827', jobName: 'Lambing shed', clientRef: 'ELLERBY', useClientRef: 1, complete: 2 },
    ...{ estimatedRevenue: 112.49, estimatedMargin: 12.5, returnDate: new Date().toLocaleDateString('sv') },
  });

  await search(page, 'lambing');
  await expect(cards(page)).toHaveCount(1);
  await expect(card(page, '0000000827')).toContainText(new Date().toLocaleDateString('en-GB'));
  await card(page, '0000000827').click();
  await editor(page).getByRole('checkbox', { name: 'Opportunity Complete' }).click();
  await choose(page, 'Reason for Completion', 'WON');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  await expect(toast(page)).toHaveCount(0);
  await expect(list(page).getByText('No Opportunities to show')).toBeVisible();
  await choose(page, 'Filter Documents', 'previously marked as Complete');
  await expect(card(page, 'Lambing shed')).toBeVisible();
  expect(opportunities.at(-1)).toMatchObject({ completionReasonRef: 'WON', rowVersion: 2 });
});

test('the stored list can be used while a slow connection refreshes it', async ({ page, server }) => {
  await openList(page);
  await pressBackKey(page);
  const { promise, resolve } = Promise.withResolvers<void>();
  server.next(Endpoint.getOpportunitiesPrerequisites).delay(promise);
  server.next(Endpoint.getOpportunities).delay(promise);
  server.office.booksOf(1).opportunities[0]!.jobName = 'Gym';
  await page.locator('app-home').getByText('Opportunities', { exact: true }).click();
  await card(page, 'Sports hall').click();
  await press(page, 'Cancel');
  expect(server.received(Endpoint.getOpportunities)).toHaveLength(2); // both requests are sent at once
  resolve();
  await expect(card(page, 'Gym')).toBeVisible();
});

test('a refused change stays in the editor and is not reported as saved', async ({ page, server }) => {
  await openList(page);
  const [opportunity] = server.office.booksOf(1).opportunities;
  await card(page, 'Sports hall').click();
  await enter(page, 'Opportunity Name', 'Sports hall with gallery');
  server.next(Endpoint.updateOpportunity).answer({ statusCode: 1, statusMessage: 'Comments=<i>No</i> such stage' });
  await press(page, 'Save');
  await expect(toast(page)).toContainText('The request failed because: <i>No</i> such stage');
  await closeToast(page);

  opportunity!.rowVersion++; // as if somebody in the office had changed it
  opportunity!.stageRef = 'TENDER';
  await press(page, 'Save');
  await expect(toast(page)).toContainText('has been changed by another user');
  await closeToast(page);
  await expect(editor(page).getByText('Sports hall with gallery')).toBeVisible();
  await expect(editor(page).getByText('TENDER')).toBeVisible();
  expect(opportunity!.jobName).toBe('Sports hall, phase 2');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  expect(opportunity).toMatchObject({ jobName: 'Sports hall with gallery', stageRef: 'TENDER' });
});

test('an opportunity is saved only once if the reply is lost', async ({ page, server }) => {
  await openList(page);
  await tapOption(card(page, 'Surgery car park').locator('ion-item-sliding'), 'Duplicate');
  server.next(Endpoint.updateOpportunity).cut('after');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  await expect(card(page, 'Surgery car park')).toHaveCount(2);
  const copies = server.office.booksOf(1).opportunities.filter(({ jobName }) => jobName === 'Surgery car park');
  expect(copies).toHaveLength(2);

  // The check for the change fails as well, and the user leaves: the copy's number must not go to another opportunity.
  await tapOption(card(page, 'Farm road').locator('ion-item-sliding'), 'Duplicate');
  server.next(Endpoint.updateOpportunity).cut('after');
  server.next(Endpoint.getOpportunities).cut('after');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Not Confirmed');
  await closeToast(page);
  await press(page, 'Cancel');
  await expect(card(page, 'Farm road')).toHaveCount(2);

  // The same if somebody in the office changes the copy first, so that it is not recognised.
  await tapOption(card(page, 'Sports hall').locator('ion-item-sliding'), 'Duplicate');
  server.next(Endpoint.updateOpportunity).cut('after');
  server.next(Endpoint.getOpportunities).cut('after');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Not Confirmed');
  await closeToast(page);
  server.office.booksOf(1).opportunities.at(-1)!.stageRef = 'TENDER';
  await press(page, 'Save');
  await expect(toast(page)).toContainText('already exists');
  await closeToast(page);
  await press(page, 'Cancel');
  await expect(editor(page)).toHaveCount(0);
  expect(server.received(Endpoint.releaseOpportunityNumber)).toHaveLength(0);
});

test('an opportunity can be deleted right after a change that could not be confirmed', async ({ page, server }) => {
  await openList(page);
  await card(page, 'Farm road').click();
  await enter(page, 'Opportunity Name', 'Farm track');
  server.next(Endpoint.updateOpportunity).cut('after');
  server.next(Endpoint.getOpportunities).cut('after');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Not Confirmed');
  await closeToast(page);
  await press(page, 'Actions');
  await page.getByRole('button', { name: 'Delete Opportunity' }).click();
  await expect(toast(page)).toContainText('Opportunity Deleted successfully');
});

test('opens the tasks of an opportunity, but asks before discarding changes', async ({ page }) => {
  await openList(page);
  const showTasks = async () => {
    await press(page, 'Actions');
    await page.getByRole('button', { name: 'Show Tasks' }).click();
  };
  await card(page, 'Sports hall').click();
  await enter(page, 'Opportunity Name', 'Gym');
  await showTasks();
  await answer(page, 'Cancel');
  await expect(editor(page).getByText('Gym')).toBeVisible();
  await showTasks();
  await answer(page, 'Discard');
  await expect(page.locator('app-task-list')).toContainText('Enabling works');
  await page.goBack();
  await expect(card(page, 'Sports hall')).toHaveClass(/active/);

  await tapOption(card(page, 'Farm road').locator('ion-item-sliding'), 'Tasks');
  await expect(page.locator('app-task-list')).toContainText('No Tasks associated with this Opportunity');
});

test('a copied opportunity gets its own task list, even if the opportunities could not be reloaded', async ({
  page,
  server,
}) => {
  await openList(page);
  await tapOption(card(page, 'Sports hall').locator('ion-item-sliding'), 'Duplicate');
  server.next(Endpoint.getOpportunities).fail(503);
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  await closeToast(page);
  await tapOption(card(page, '0000000827').locator('ion-item-sliding'), 'Tasks');
  await page.locator('app-task-list').getByRole('button', { name: 'Create Task List' }).click();
  await expect(page.locator('app-task-list')).toContainText('above to add one');
});

test('the back key does not leave a page on which a dialog is opening', async ({ page }) => {
  await openList(page);
  await card(page, 'Sports hall')
    .locator('ion-item')
    .evaluate(async (item: HTMLElement) => {
      item.click();
      await new Promise(resolve => setTimeout(resolve));
      document.dispatchEvent(new CustomEvent('backbutton'));
    });
  await page.waitForTimeout(500); // if the app left the page, the URL would have changed by then
  await expect(page).toHaveURL(/opportunities/);
});

test('a reserved number is released however the editor is closed, but not while saving', async ({ page, server }) => {
  server.office.companies[0]!.companyParameters.amendOpportunityNumbers = true;
  await openList(page);
  const add = async () => {
    await list(page).getByRole('button', { name: 'Add Opportunity' }).click();
    await answer(page, 'Continue');
    await expect(editor(page).getByRole('button', { name: 'Opportunity Number: 0000000827' })).toBeVisible();
  };
  const released = async () => {
    await expect(toast(page)).toContainText('Opportunity Number released');
    await expect(editor(page)).toHaveCount(0);
    await expect(toast(page)).toHaveCount(0);
  };
  await add();
  await press(page, 'Cancel');
  await released();
  await add();
  await pressBackKey(page);
  await released();

  await add();
  await enter(page, 'Opportunity Name', 'Garage');
  await pressBackKey(page);
  await answer(page, 'Cancel');
  await expect(editor(page).getByText('Garage')).toBeVisible();
  await pressBackKey(page);
  await answer(page, 'Discard');
  await released();

  await tapOption(card(page, 'Surgery car park').locator('ion-item-sliding'), 'Duplicate');
  await expect(editor(page).getByText('0000000827').first()).toBeVisible();
  const { promise, resolve } = Promise.withResolvers<void>();
  server.next(Endpoint.updateOpportunity).delay(promise);
  await press(page, 'Save');
  await expect(editor(page).getByText('Syncing Changes...')).toBeVisible();
  await press(page, 'Save');
  await press(page, 'Cancel');
  await pressBackKey(page);
  await expect(editor(page).getByText('Syncing Changes...')).toBeVisible();
  resolve();
  await expect(toast(page)).toContainText('Changes saved successfully!');
  expect(server.received(Endpoint.updateOpportunity)).toHaveLength(1);
  expect(server.received(Endpoint.releaseOpportunityNumber)).toHaveLength(3);
  await expect(toast(page)).toHaveCount(0);
  await expect(card(page, '0000000827').getByLabel('Copy')).toBeVisible();
});

test('a copy keeps unsaved changes, and its number can come later', async ({ page, server }) => {
  server.office.companies[0]!.companyParameters.amendOpportunityNumbers = true;
  await openList(page);
  const duplicate = async () => {
    await press(page, 'Actions');
    await page.getByRole('button', { name: 'Duplicate Opportunity' }).click();
  };
  await card(page, 'Sports hall').click();
  await enter(page, 'Opportunity Name', 'Gym');
  server.next(Endpoint.getNextOpportunityNumber).fail(503);
  await duplicate();
  await expect(toast(page)).toContainText(/unable to get the next Opportunity number.*503 - Couldn't reach Brimley/s);
  await closeToast(page);
  await expect(editor(page).getByText('Gym')).toBeVisible();

  server.next(Endpoint.getNextOpportunityNumber).answer({ DispatchCode: 0, statusCode: 0 });
  await duplicate();
  await expect(editor(page).getByText('New Opportunity')).toBeVisible();
  await enter(page, 'Opportunity Number', '815'); // of another opportunity
  await press(page, 'Save');
  await expect(toast(page)).toContainText('0000000815 already exists');
  await closeToast(page);
  await expect(editor(page).getByText('Gym')).toBeVisible();
  await enter(page, 'Opportunity Number', '');
  await press(page, 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  await expect(card(page, 'Gym')).toContainText('0000000827');
  await expect(card(page, 'Sports hall')).toBeVisible();
});

test('swiping the editor away asks before discarding changes', { tag: '@ios' }, async ({ page }) => {
  await openList(page);
  await page.goto('/opportunities'); // with animations, which swiping needs
  await card(page, 'Sports hall').click();
  const swipeDown = () => drag(page, [195, 60], [195, 700]);
  await enter(page, 'Opportunity Name', 'Gym');
  await page.waitForTimeout(700); // until the card has stopped moving
  await swipeDown();
  await answer(page, 'Cancel');
  await expect(editor(page).getByText('Gym')).toBeInViewport();
  await page.waitForTimeout(700);
  await swipeDown();
  await answer(page, 'Discard');
  await expect(editor(page)).toHaveCount(0);
  await expect(card(page, 'Sports hall')).toBeVisible();
});

test('the pipeline adds up the revenue of each stage, and opportunities can be deleted', async ({ page, server }) => {
  await openList(page);
  await expect(card(page, 'Loft conversion')).toContainText('<b>Side entrance</b> only, mind the dog.');
  await list(page).locator('ion-segment-button', { hasText: 'Pipeline' }).click();
  const stages = list(page).locator('app-stage-header');
  await expect(stages.nth(1)).toHaveText(/VISIT - Site visit\s+Revenue: £1,422,940\.00/);
  await expect(cards(page)).toHaveCount(0);
  await stages.nth(1).click();
  await expect(cards(page)).toHaveCount(3);
  await expect(card(page, 'no garages')).toContainText('£0.00'); // left out of the total
  await stages.nth(0).click();
  await expect(cards(page)).toHaveCount(5);

  server.next(Endpoint.updateOpportunity).refuse('Comments=It has a quotation');
  const remove = () => tapOption(card(page, 'no garages').locator('ion-item-sliding'), 'Delete');
  await remove();
  await expect(toast(page)).toContainText('It has a quotation');
  await closeToast(page);
  await expect(card(page, 'no garages')).toBeVisible();
  server.next(Endpoint.getOpportunities).fail(503); // the list cannot be reloaded
  await remove();
  await expect(toast(page)).toContainText('Opportunity Deleted successfully');
  await expect(page.locator('ion-toast')).toContainText("Couldn't sync Opportunities");
  await expect(cards(page)).toHaveCount(4); // the stages are still expanded
  expect(server.office.booksOf(1).opportunities.some(({ oppNumber }) => oppNumber === '0000000815')).toBe(false);
});
