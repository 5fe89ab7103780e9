import type { Page } from '@playwright/test';
import { execute } from '../../e2e/database.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { medianRatio } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, numbers } from './figure.ts';

export const startUp: Figure = {
  what: 'starting the app with a full database, compared with a page that reads one row of it',
  atMost: 1.5,
  unit: '×',
  async measure(page) {
    await startAs(page, 'sarah');
    await fillDatabase(page);
    return medianRatio(
      () => timeToStart(page, '/', 'app-home ion-item'),
      () => timeToStart(page, '/one-row/browser/index.html', 'output:not(:empty)'),
    );
  },
};

/** What a large company keeps on a device: some 90 MB, most of it photos. */
async function fillDatabase(page: Page): Promise<void> {
  const insert = (count: number, table: string, columns: string, values: string) =>
    execute(
      page,
      `INSERT INTO ${table} (uuid, ${columns})
       ${numbers(count)}
       SELECT '${table}' || i, ${values} FROM number`,
    );
  const company = '(SELECT uuid FROM Company LIMIT 1)';
  await insert(20_000, 'Supplier', 'companyUuid, id, name', `${company}, i, 'Supplier ' || i`);
  await insert(2000, 'Employee', 'companyUuid, staffReference, name', `${company}, 'E' || i, 'Employee ' || i`);
  await insert(8000, 'EmployeePayCode', 'employeeUuid, payCode', `'Employee' || (i / 4), i % 4`);
  await insert(5000, 'Contract', 'companyUuid, contractNumber, clientName', `${company}, i, 'Client ' || i`);
  await insert(
    20_000,
    'ContractVariation',
    'contractUuid, number, title',
    `'Contract' || (i / 4), i % 4, 'Extra work'`,
  );
  await insert(100_000, 'ContractItemRef', 'contractVariationUuid, itemReference', `'ContractVariation' || (i / 5), i`);
  await insert(
    200,
    'Attachment',
    'documentUuid, companyUuid, imageData',
    `'Order' || i, ${company}, hex(randomblob(200000))`,
  );
}

/** Milliseconds from requesting a page until the element has been painted. */
async function timeToStart(page: Page, address: string, element: string): Promise<number> {
  await page.goto('about:blank');
  await page.waitForTimeout(300); // until the previous page has closed the database
  await page.goto(address, { waitUntil: 'commit' });
  return page.evaluate(
    element =>
      new Promise<number>(resolve => {
        const look = () => {
          if (!document.querySelector(element)?.checkVisibility({ visibilityProperty: true }))
            requestAnimationFrame(look);
          else setTimeout(() => resolve(performance.now()));
        };
        look();
      }),
    element,
  );
}
