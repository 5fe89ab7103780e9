import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, closeToast, toast } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';
import { goToExamples } from './widgets/examples.ts';

test.use({ app: 'dist/examples/browser' });

test('the error log lists silent failures until the user clears it', async ({ page, context, server }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await startAs(page, 'tom');
  server.next(Endpoint.versionCheck).refuse('Comments=Locked by <Tom>\r\nuntil noon');
  await page.reload(); // opening the app requests the version again, without showing errors
  await expect.poll(() => server.received(Endpoint.versionCheck).length).toBe(2);
  await expect(page.locator('app-toast')).toHaveCount(0);

  await goToExamples(page);
  await page.getByRole('button', { name: 'Error Log' }).click();
  const log = page.locator('app-relay-errors');
  await log.getByText('Getting Server Version').dblclick(); // opens one alert
  await expect(alert(page).locator('.alert-message')).toHaveText('Locked by <Tom>\nuntil noon', {
    useInnerText: true,
  });
  await page.getByRole('button', { name: 'Copy' }).click();
  await expect(toast(page)).toContainText('Error message copied to clipboard');
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Locked by <Tom>\r\nuntil noon');
  await closeToast(page);

  await log.getByRole('button', { name: 'Clear' }).dblclick(); // asks once
  await answer(page, 'Clear');
  await expect(log).toHaveCount(0);
  await page.getByRole('button', { name: 'Error Log' }).click();
  await expect(log.getByText('No errors have been logged')).toBeVisible();
});
