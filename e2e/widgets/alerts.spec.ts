import { alert, answer } from '../actions.ts';
import { expect, test } from './examples.ts';

test('an alert returns the button that was tapped or the text that was typed', async ({ page }) => {
  const given = page.getByText('Answer:');
  await page.getByRole('button', { name: 'Several answers' }).click();
  await answer(page, 'Same Day');
  await expect(given).toHaveText('Answer: Same Day');
  await page.getByRole('button', { name: 'Several answers' }).click();
  await expect(alert(page)).toBeVisible();
  await page.mouse.click(5, 5);
  await expect(alert(page)).toHaveCount(0);
  await expect(given).toHaveText('Answer:');

  await page.getByRole('button', { name: 'E-mail to whom' }).click();
  await expect(alert(page)).toContainText('P/O: 0000000815');
  await expect(alert(page).locator('input[type=email]')).toHaveValue('sales@calder.example');
  await alert(page).locator('input').fill('site@calder.example');
  await answer(page, 'Send Email');
  await expect(given).toHaveText('Answer: site@calder.example');
});
