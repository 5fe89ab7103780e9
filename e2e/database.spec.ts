import { expect, test } from './journey.ts';

test.describe('the browser database', () => {
  test.use({ app: 'dist/examples/browser' });

  test('behaves like every other engine, and keeps its data when the page is closed', async ({ page, context }) => {
    await page.goto('/examples/database');
    await expect(page.getByRole('status')).toHaveText(/^(\d+) of \1 hold$/);
    await page.close();
    const next = await context.newPage();
    await next.goto('/examples/database');
    await expect(next.getByRole('status')).toHaveText('Found the tables of the last visit');
  });
});

test('a second tab says that the app is already open, and works once that is closed', async ({ page, context }) => {
  await page.goto('/');
  await expect(page.getByText('Get Started')).toBeVisible();
  const second = await context.newPage();
  await second.goto('/');
  await expect(second.getByText('The app is open in another tab or window.')).toBeVisible();
  await page.close();
  await second.reload();
  await expect(second.getByText('Get Started')).toBeVisible();
});
