import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { median } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, numbers, timeToScreen } from './figure.ts';

export const findingContracts: Figure = {
  what: 'searching 5,000 contract enquiries by client, site and date',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openContracts(page);
    const filter = page.getByRole('button', { name: 'Filter', exact: true });
    const client = page.getByLabel('Client Name');
    await filter.click();
    await page.getByLabel('Site').fill('site');
    await page.getByLabel('Ended In Last...', { exact: true }).fill('30000');
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      await client.fill('nobody');
      await client.press('Enter');
      await page.getByText('No matching Contracts').waitFor();
      await filter.click();
      await client.fill('client');
      times.push(
        await timeToScreen(page, 'keydown', 'app-contracts-list mlo-list ion-item', () => client.press('Enter')),
      );
      await filter.click();
    }
    return median(times);
  },
};

export const openingSection: Figure = {
  what: 'switching to another section of a contract summary, charts included',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openContracts(page);
    await page.getByText('Q1', { exact: true }).click();
    const section = (name: string) => page.locator('app-summary ion-segment-button', { hasText: name });
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      await section('Costs').click();
      await page.locator('app-summary dl').waitFor();
      times.push(await timeToScreen(page, 'click', 'app-summary .margin', () => section('Margin').click()));
    }
    return median(times);
  },
};

async function openContracts(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await execute(
    page,
    `INSERT INTO ContractEnquiry (uuid, companyUuid, contractTypeLetterAndNumber, clientName, siteReference,
       projectStartDate, projectEndDate, estimatedCostTotal, actualCostPriceTotal, totalRevenueNetValue)
     ${numbers(5000)}
     SELECT 'contract' || i, uuid, 'Q' || i, 'Client ' || i, 'Site ' || i, '2026-01-05', '2026-07-31', 1000, 800, 900
     FROM number, Company WHERE id = 1`,
  );
  await page.locator('app-home ion-item', { hasText: 'Contract Enquiry' }).click();
  await page.getByText('5000 available').click();
  await page.getByText('Q1', { exact: true }).waitFor();
}
