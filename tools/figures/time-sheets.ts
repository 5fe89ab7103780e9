import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { median, medianRatio } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, numbers, readComparison, timeToScreen } from './figure.ts';

export const savingTimeSheet: Figure = {
  what: 'saving a time sheet of 200 lines with 20 photos, compared with writing the same rows directly',
  atMost: 3,
  unit: '×',
  measure: page => readComparison(page, 'saving-a-time-sheet'),
};

export const typingHours: Figure = {
  what: 'recalculating a line as hours are typed, with 50 other unsent time sheets of 50 lines',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await openSheet(page);
    await addOtherSheets(page);
    await openLine(page);
    const field = page.getByRole('spinbutton', { name: 'Hours' });
    const times: number[] = [];
    for (let hours = 1; hours <= 11; hours++) {
      const total = `£${hours * 10}.00`;
      times.push(await timeToScreen(page, 'input', '#line-total', () => field.fill(String(hours)), total));
    }
    return median(times);
  },
};

export const openingLine: Figure = {
  what: 'opening a time sheet line with 50 other unsent time sheets of 50 lines, compared with none',
  atMost: 2,
  unit: '×',
  async measure(page) {
    await openSheet(page);
    return medianRatio(
      async () => {
        await addOtherSheets(page);
        return openLine(page, true);
      },
      async () => {
        await execute(page, `DELETE FROM TimeSheet WHERE uuid <> 'open'`);
        await execute(page, `DELETE FROM TimeSheetLine WHERE timeSheetUuid <> 'open'`);
        return openLine(page, true);
      },
    );
  },
};

async function openLine(page: Page, andClose = false): Promise<number> {
  const editor = page.locator('app-time-sheet-line');
  const row = page.locator('app-time-sheet-lines ion-item-sliding ion-item');
  const time = await timeToScreen(page, 'click', 'app-time-sheet-line mlo-select', () => row.click());
  if (andClose) {
    await editor.getByRole('button', { name: 'Cancel' }).click();
    await editor.waitFor({ state: 'detached' });
  }
  return time;
}

/** Opens a time sheet with one line at £10.00 an hour, as a user who may see rates. */
async function openSheet(page: Page): Promise<void> {
  await startAs(page, 'tom');
  const insert = (table: string, columns: string, values: string) =>
    execute(page, `INSERT INTO ${table} (${columns}) SELECT ${values} FROM Company`);
  await execute(page, 'UPDATE Company SET timeSheetsCanAmendRate = 1');
  await insert('Employee', 'uuid, companyUuid, staffReference, name', `'tom', uuid, 'TBARKER', 'Tom Barker'`);
  await insert('Contract', 'uuid, companyUuid, contractNumber, contractType', `'contract', uuid, '1054', 1`);
  await insert(
    'ContractVariation',
    'uuid, contractUuid, number, title, variationStatus',
    `'main', 'contract', 0, '', 1`,
  );
  for (const item of ['GANG', 'JOINERS'])
    await insert(
      'ContractItemRef',
      'uuid, contractVariationUuid, itemReference, estimatedTotalQuantity, previousQuantity, allowTimeSheetPostings',
      `'${item}', 'main', '${item}', 99999, 0, 1`,
    );
  await insert(
    'TimeSheet',
    'uuid, companyUuid, employeeId, date, weekNumber, hasBeenSent',
    `'open', uuid, 'tom', '2026-07-01', 13, 0`,
  );
  await insert(
    'TimeSheetLine',
    'uuid, timeSheetUuid, employeeId, date, contractId, variationNumber, itemReference, hours, payCode, rate, paymentType',
    `'line', 'open', 'tom', '2026-07-01', 'contract', 0, 'GANG', 0.5, 1, 10, 'P'`,
  );
  await page.reload(); // the app reads the company's settings only at start-up
  await page.locator('app-home').getByText('Time Sheets', { exact: true }).click();
  await page.getByText('Week 13').click();
  await page.getByRole('tab', { name: 'Lines' }).click();
  await page.locator('app-time-sheet-lines ion-item-sliding').waitFor();
}

async function addOtherSheets(page: Page): Promise<void> {
  await execute(
    page,
    `INSERT INTO TimeSheet (uuid, companyUuid, employeeId, date, hasBeenSent)
     ${numbers(50)} SELECT 'sheet' || i, uuid, 'tom', '2026-07-01', 0 FROM number, Company`,
  );
  await execute(
    page,
    `INSERT INTO TimeSheetLine
       (uuid, timeSheetUuid, employeeId, date, contractId, variationNumber, itemReference, hours, rate, total)
     ${numbers(2500)}
     SELECT 'line' || i, 'sheet' || (i % 50 + 1), 'tom', '2026-07-01', 'contract', 0, 'GANG', 8, 10, 80 FROM number`,
  );
}
