import type { Locator, Page } from '@playwright/test';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { pullDown } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-task-list');
const labels = (page: Page) => list(page).locator('mlo-gantt .labels > *');
const bar = (page: Page, name: string) =>
  list(page).locator('mlo-gantt .row').getByRole('button', { name, exact: true });
const choice = (page: Page, name: string) => list(page).locator('ion-segment-button', { hasText: name });
const widthOf = async (locator: Locator) => (await locator.boundingBox())!.width;

async function openTimeline(page: Page): Promise<void> {
  await page.locator('app-home').getByText('Contracts', { exact: true }).click();
  const contracts = page.locator('app-contract-list');
  await expect(contracts.getByText('No Contracts to show')).toBeVisible();
  await pullDown(page, contracts.locator('ion-content'));
  await contracts.locator('app-contract-row').filter({ hasText: 'Q1042' }).click();
  await choice(page, 'Timeline').click();
}

test('the timeline shows a changed end date, and stays expanded and zoomed', async ({ page, server }) => {
  await startAs(page, 'sarah');
  await openTimeline(page);
  await expect(list(page).getByText('Last Sync')).toHaveCount(0);
  const sections = ['Enabling works', 'Groundworks', 'Structure and envelope', 'Fit-out', 'Handover'];
  await expect(labels(page)).toHaveText([...sections, 'Variations to come', 'Site progress meeting...']);
  await expect(bar(page, 'Variations to come')).toHaveCount(0);

  await choice(page, 'All').click();
  await labels(page).filter({ hasText: 'Enabling works' }).click();
  const task = bar(page, 'Site set-up and welfare cabins');
  await task.scrollIntoViewIfNeeded();
  const [width, sectionWidth] = [await widthOf(task), await widthOf(bar(page, 'Enabling works'))];
  await task.click();
  const editor = page.locator('mlo-task-edit');
  await editor.getByRole('button', { name: 'End Date:' }).click();
  await page.locator('mlo-date-picker-dialog').getByRole('button', { name: 'Select Today' }).click();
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(editor).toHaveCount(0);

  await expect.poll(() => widthOf(task)).toBeGreaterThan(width + 10);
  expect(await widthOf(bar(page, 'Enabling works'))).toBeGreaterThan(sectionWidth + 10);
  expect(server.received(Endpoint.tasksPerformAction)).toHaveLength(1);
});

test('the timeline is always shown in landscape orientation', async ({ page, server }) => {
  await startAs(page, 'sarah');
  const root = { id: 0, prevLevel: 0, multilineText: 'Abbotsmoor High', title: 'Tasks' };
  server.next(Endpoint.getTasksForDocument).answer({ DispatchCode: 0, statusCode: 0, tasks: [root] });
  await openTimeline(page);
  await expect(list(page).getByText('Or switch to List view to add a Task')).toBeVisible();
  await expect(list(page).getByText('Drag down')).toHaveCount(0);
  await expect(choice(page, 'Year')).toHaveClass(/segment-button-disabled/);

  await choice(page, 'List').click();
  await pullDown(page, list(page).locator('ion-content'));
  await expect(list(page).locator('mlo-task')).toHaveCount(7);
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(labels(page)).toHaveCount(7);
  await expect(choice(page, 'List')).toHaveCount(0);
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(list(page).locator('mlo-task')).toHaveCount(7);

  await choice(page, 'Timeline').click();
  await choice(page, 'Year').click();
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(choice(page, 'List')).toHaveCount(0);
  await expect(choice(page, 'Year')).toHaveClass(/segment-button-checked/);
});
