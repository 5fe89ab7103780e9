import { alert, answer } from '../actions.ts';
import { expect, test } from './examples.ts';

test('the action picker closes, reports the chosen action and runs it once', async ({ page }) => {
  const picker = page.locator('mlo-action-picker');
  const outcome = page.locator('app-action-examples p');

  await page.getByRole('button', { name: 'Create New' }).click();
  await expect(picker.getByRole('heading')).toHaveCount(0);
  await picker.getByRole('button', { name: 'Recurring Task' }).click();
  await expect(outcome).toHaveText('Picked Recurring Task, done nothing');

  await page.getByRole('button', { name: 'Approval' }).click();
  await expect(picker.getByRole('heading')).toHaveText('PO 0000001234');
  await picker.getByRole('button', { name: 'Approve' }).dblclick();
  await expect(picker).toHaveCount(0);
  await expect(outcome).toHaveText('Picked Approve, done approved 1 times');

  await page.getByRole('button', { name: 'Approval' }).click();
  await picker.getByRole('button', { name: 'Cancel' }).click();
  await expect(outcome).toHaveText('Picked nothing, done approved 1 times');
});

test('opening a card closes the open one', async ({ page }) => {
  const first = page.getByText('Short messages that arrive');
  const second = page.getByText('When a document waits');
  await expect(first).toBeHidden();
  await page.getByRole('button', { name: 'What are push notifications?' }).click();
  await expect(first).toBeVisible();
  await expect(page.locator('mlo-collapsible-card.active')).toHaveCount(1);
  await page.getByRole('button', { name: 'When will I get one?' }).click();
  await expect(second).toBeVisible();
  await expect(first).toBeHidden();
  await second.click();
  await expect(second).toBeHidden();
});

test('tapping a line type shows its full name', async ({ page }) => {
  await page.getByRole('button', { name: 'SUB-CON.' }).click();
  await expect(alert(page)).toContainText(/Line Type.*Sub-Contractor Cost/);
  await answer(page, 'Close');
});
