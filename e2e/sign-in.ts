import { expect, type Page } from '@playwright/test';
import { sampleUsers } from '../back-office/areas/users.ts';

export async function fillIn(page: Page, name: string, password: string): Promise<void> {
  await page.getByLabel('Username').fill(name);
  await page.getByLabel('Username').press('Enter');
  await expect(page.getByLabel('Password')).toBeFocused();
  await page.getByLabel('Password').fill(password);
  await page.getByRole('button', { name: 'Sign In' }).click();
}

/** Opens the app on a new device and signs a practice user in to their first company. */
export async function startAs(page: Page, loginName: 'sarah' | 'tom' | 'ellie' | 'daniel' | 'helen'): Promise<void> {
  const user = sampleUsers().find(sample => sample.loginName === loginName)!;
  await page.goto('/?ionic:animated=false');
  await page.getByRole('button', { name: 'Get Started' }).click();
  await fillIn(page, loginName, user.password);
  if (user.companyIds.length > 1) await page.getByRole('button', { name: 'Confirm' }).click();
  await page.locator('app-home').getByText(user.settings.name).waitFor();
}
