import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { median, medianRatio } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, numbers, timeToScreen } from './figure.ts';

export const filteringApprovals: Figure = {
  what: 'filtering 2,000 approvals',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await startAs(page, 'helen');
    await openList(page);
    const times: number[] = [];
    for (let i = 0; i < 10; i++) {
      const filter = i % 2 ? 'All Documents' : 'Waiting For Me';
      await page.getByRole('button', { name: 'Filter Documents:' }).click();
      const options = page.locator('app-mlo-select-dialog');
      await options.locator('label', { hasText: filter }).click();
      const rows = `app-approvals-list:has([aria-label="Filter Documents: ${filter}"]) app-approval-row`;
      const agree = options.getByRole('button', { name: /^(OK|Select)$/ });
      times.push(await timeToScreen(page, 'ionPopoverWillDismiss', rows, () => agree.click()));
      await options.waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

export const openingLongApproval: Figure = {
  what: 'opening an approval with 1,000 lines, compared with 10',
  atMost: 2,
  unit: '×',
  async measure(page) {
    await startAs(page, 'sarah');
    await openList(page);
    for (const [number, lines] of [
      ['0000004296', 1000],
      ['0000004305', 10],
    ] as const)
      await fill(
        page,
        number,
        lines,
        `ApprovalDocumentLine (approvalUuid, companyUuid, description, hoursOrQuantity)`,
        [`'Line ' || i`, 'i'],
      );
    const open = (number: string) =>
      timeToOpen(page, number, 'View Details', 'app-approval-preview', 'app-approval-line');
    return medianRatio(
      () => open('0000004296'),
      () => open('0000004305'),
    );
  },
};

export const openingAttachments: Figure = {
  what: 'opening a list of 20 downloaded attachments of 2 MB, compared with 20 not yet downloaded',
  atMost: 1.5,
  unit: '×',
  async measure(page) {
    await startAs(page, 'sarah');
    await openList(page);
    const open = (number: string) =>
      timeToOpen(page, number, 'Attachment List', 'app-approval-attachments', 'mlo-approval-attachment');
    await open('0000004305'); // creates the index that the measured lists use
    await execute(page, 'DELETE FROM ApprovalFile');
    const columns = '(approvalUuid, companyUuid, uuid, fileName, fileExtension, isQORN, fileContent, downloadDate)';
    for (const [number, content] of [
      ['0000004296', `hex(zeroblob(1000000)), '2026-03-27T09:30:00.000Z'`],
      ['0000004305', 'NULL, NULL'],
    ] as const)
      await fill(page, number, 20, `ApprovalFile ${columns}`, [`uuid || i`, `'Plan ' || i`, `'.pdf'`, '0', content]);
    return medianRatio(
      () => open('0000004296'),
      () => open('0000004305'),
    );
  },
};

async function openList(page: Page): Promise<void> {
  await page.locator('app-home').getByText('Document List').click();
  await page.locator('app-approval-row').first().waitFor();
}

async function fill(page: Page, number: string, count: number, into: string, values: string[]): Promise<void> {
  await execute(
    page,
    `INSERT INTO ${into} ${numbers(count)}
     SELECT uuid, companyUuid, ${values.join(', ')} FROM number, Approval WHERE documentNumber = '${number}'`,
  );
}

async function timeToOpen(page: Page, number: string, action: string, dialog: string, row: string): Promise<number> {
  await page.locator('app-approval-row').filter({ hasText: number }).locator('ion-item').click();
  const open = page.locator('mlo-action-picker').getByRole('button', { name: action });
  await open.waitFor();
  const time = await timeToScreen(page, 'click', row, () => open.click());
  await page.locator(dialog).getByRole('button', { name: 'Close' }).click();
  await page.locator(dialog).waitFor({ state: 'detached' });
  return time;
}
