import type { Page } from '@playwright/test';
import type { PracticeServer } from '../back-office/server.ts';
import { BudgetWarningsValue, TimeSheetCanAmendRateValue } from '../src/app/infrastructure/enums/company-parameters.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { MarloNotificationType } from '../src/app/infrastructure/enums/notifications.ts';
import { alert, answer, choose, closeToast, drag, pick, pressBackKey, pullDown, tapOption, toast } from './actions.ts';
import { execute } from './database.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-time-sheet-list');
const header = (page: Page) => page.locator('app-time-sheet-header');
const lines = (page: Page) => page.locator('app-time-sheet-lines');
const rows = (page: Page) => lines(page).locator('ion-item-sliding');
const editor = (page: Page) => page.locator('app-time-sheet-line');
const outbox = (page: Page) => page.locator('app-outbox');
const problems = (page: Page) => page.locator('mlo-problem-bar:visible .mlo-notice ion-label > div');
const hours = (page: Page) => editor(page).getByRole('spinbutton', { name: 'Hours' });
const rate = (page: Page) => editor(page).getByRole('spinbutton', { name: 'Rate' });
const done = (page: Page) => editor(page).getByRole('button', { name: 'Done' }).click();
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
const save = (page: Page) => page.locator('ion-header:visible').getByRole('button', { name: 'Save' }).click();

/** Makes rates visible to everybody, and allows lines to exceed their budget. */
function showRates({ office }: PracticeServer): void {
  Object.assign(office.companies[0]!.companyParameters, {
    mobileTimeSheetsCanAmendRate: TimeSheetCanAmendRateValue.yes,
    mobileWarnings: BudgetWarningsValue.all,
    ...{ actualQuantityMayExceedEstimate: true, actualCostsMayExceedEstimate: true },
  });
}

async function openNewSheet(page: Page): Promise<void> {
  await page.locator('app-home').getByText('Time Sheets', { exact: true }).click();
  await list(page).getByRole('button', { name: 'Add a Time Sheet...' }).click();
  await answer(page, 'Continue');
}

async function addSheet(page: Page): Promise<void> {
  await openNewSheet(page);
  await header(page).getByRole('button', { name: 'Auto' }).click();
}

async function addFirstLine(page: Page, contract: string, item: string): Promise<void> {
  await tab(page, 'Lines');
  await lines(page).getByRole('button', { name: 'Add a Line...' }).click();
  await choose(page, 'Contract', contract);
  await choose(page, 'Item Reference', item);
}

type Place = 'Day Before This One' | 'Same Day' | 'Day After This One';

async function chooseAddAnother(page: Page, place: Place): Promise<void> {
  await alert(page).getByRole('button', { name: 'Add Another' }).click();
  await answer(page, place);
}

/** Finishes a line and starts the next one. */
async function addNextLine(page: Page, place: Place): Promise<void> {
  await done(page);
  await chooseAddAnother(page, place);
  await expect(hours(page)).toBeFocused();
  await expect(hours(page)).toHaveValue('');
}

/** Goes from the list of time sheets to the outbox, and sends the only one. */
async function sendSheet(page: Page): Promise<void> {
  await list(page).getByRole('button', { name: 'back' }).click();
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  await tapOption(outbox(page).locator('ion-item-sliding'), 'Send');
  await expect(toast(page)).toContainText('Time Sheet sent successfully');
}

const newStarter = { staffReference: 'NRAHMAN', name: 'Nadia Rahman' };

const finish = async (page: Page) => {
  await done(page);
  await answer(page, 'No, Finish');
  await expect(editor(page)).toHaveCount(0);
};

test("a gang's week is entered line by line, and sent with the amounts shown", async ({ page, server }) => {
  showRates(server);
  const { contracts, employees, timeSheets } = server.office.booksOf(1);
  const depot = contracts.find(({ contractNumber }) => contractNumber === '1058')!.variations[0]!;
  const labour = depot.itemReferences.find(({ itemReference }) => itemReference === 'LABOUR')!;
  Object.assign(labour, { estimatedTotalQuantity: 10, previousQty: 4, estimatedTotalCost: 9000, previousCost: 100 });

  const payCodes = employees.find(({ staffReference }) => staffReference === 'TBARKER')!.paymentsAndDeductions;
  Object.assign(
    payCodes.find(({ Description }) => Description === 'Lodging allowance')!,
    { Rate: null },
  );

  await startAs(page, 'tom');
  await addSheet(page);
  await addFirstLine(page, 'Q1054', 'GWGANG');
  await editor(page).getByRole('button', { name: 'Duration Calculator' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(hours(page)).toHaveValue('1.5');
  await expect(editor(page).locator('#line-total')).toHaveText('£41.10');
  payCodes.find(({ Description }) => Description === 'Basic hours')!.Rate = 30;
  await editor(page).getByRole('button', { name: 'Pay Code:' }).click();
  await pullDown(page, page.locator('app-mlo-select-dialog ion-content'));
  await expect(page.locator('app-mlo-select-dialog').last()).toContainText('30');
  await pick(page, 'Basic hours');
  await expect(editor(page).locator('#line-total')).toHaveText('£45.00');
  employees.push({ ...employees.find(({ staffReference }) => staffReference === 'LIONESCU')!, ...newStarter });

  await addNextLine(page, 'Same Day');
  await hours(page).fill('6.25');
  await choose(page, 'Pay Code', 'Overtime, time and half');
  await expect(editor(page).locator('#line-total')).toHaveText('£256.88');
  await rate(page).fill('41.11');
  await expect(editor(page).locator('#line-total')).toHaveText('£256.94');

  await addNextLine(page, 'Day After This One');
  await choose(page, 'Pay Type', 'Deduction');
  await expect(problems(page)).toHaveText([/^Quantity is required/, 'Pay Code is required']);
  await choose(page, 'Pay Type', 'Payment');
  await choose(page, 'Pay Code', 'Lodging allowance');
  await expect(problems(page)).toHaveText([/^Quantity is required/, 'Rate is required']);
  await choose(page, 'Pay Code', 'Tool allowance');
  await choose(page, 'Pay Type', 'Deduction'); // the tool loan has the same number, but another rate
  await hours(page).fill('0.5');
  await expect(editor(page).locator('#line-total')).toHaveText('£-5.00');

  // The rest of the gang, one after the other.
  for (const [name, nextDay] of [
    ['Ben Stott', 'Day After This One'],
    ['Alan Ackroyd', 'Day Before This One'],
    ['Nadia Rahman', 'Day After This One'],
  ] as const) {
    await addNextLine(page, 'Same Day');
    await editor(page).getByRole('button', { name: 'Employee:' }).click();
    await answer(page, 'Continue');
    if (name === newStarter.name) {
      await pullDown(page, page.locator('app-mlo-select-dialog ion-content'));
      await answer(page, 'Continue');
    }
    await pick(page, name);
    for (let day = 0; day < 5; day++) {
      await hours(page).fill(String(7.5 + day / 4));
      if (day < 4) await addNextLine(page, nextDay);
    }
  }

  await addNextLine(page, 'Day Before This One');
  await editor(page).getByRole('button', { name: 'Contract:' }).click();
  await answer(page, 'Continue');
  await pick(page, 'Q1058');
  await choose(page, 'Item Reference', 'LABOUR');
  for (const [count, warning] of [
    [4, 'Would you like to add another?'],
    [2.01, 'Line added, but Quantity exceeds estimate.'],
  ] as const) {
    await hours(page).fill(String(count));
    await done(page);
    await expect(alert(page)).toContainText(warning);
    if (count === 4) {
      await chooseAddAnother(page, 'Day Before This One');
    } else await answer(page, 'No, Finish');
  }

  await expect(rows(page).filter({ hasText: /Nadia Rahman\s+2.01/ })).toBeInViewport();
  await tab(page, 'Time Sheet');
  await choose(page, 'Employee', newStarter.name);
  await choose(page, 'Employee', 'Tom Barker (you)');
  await tab(page, 'Lines');

  const summary = lines(page).locator('mlo-time-sheet-summary');
  await lines(page).locator('ion-segment-button', { hasText: 'Summary' }).click();
  await expect(summary.locator('tbody tr')).toHaveCount(20);
  const shown = await summary.locator('tbody tr').allInnerTexts();
  const total = await summary.locator('tfoot td').last().innerText();
  await save(page);
  await expect(toast(page)).toContainText('Time Sheet saved!');
  await closeToast(page);
  await expect(list(page).locator('ion-item-sliding')).toHaveText(/Week \d+\s*Tom Barker \(you\)/);

  await sendSheet(page);
  await closeToast(page);
  await expect(outbox(page).getByText('No Time Sheets in Outbox')).toBeVisible();

  const pounds = (amount: number) => amount.toLocaleString('en-GB', { style: 'currency', currency: 'GBP' });
  const { details } = timeSheets[0]!;
  expect(details.map(line => [line.hours.toFixed(2), line.labourRate, pounds(line.lineTotal!)].join('\t'))).toEqual(
    shown.map(row => row.split('\n').at(-1)!.trim()),
  );
  expect(pounds(details.reduce((sum, { lineTotal }) => sum + lineTotal!, 0))).toBe(total);
  const weekOf = (staffReference: string) =>
    details
      .filter(line => line.detailLineStaffReference === staffReference && line.itemReference === 'GWGANG')
      .map(line => line.detailLineDate);
  expect(weekOf('BSTOTT')).toHaveLength(5);
  expect([weekOf('AACKROYD'), weekOf('NRAHMAN')]).toEqual([weekOf('BSTOTT'), weekOf('BSTOTT')]);
  expect(labour.previousQty).toBeCloseTo(10.01);
});

test('missing fields are reported, and a refused time sheet keeps its photos', async ({ page, server }) => {
  await startAs(page, 'tom');
  await page.locator('app-home').getByText('Time Sheets', { exact: true }).click();
  await list(page).getByRole('button', { name: 'Add a Time Sheet...' }).click();
  await page.context().setOffline(true);
  await answer(page, 'Continue');
  await expect(toast(page)).toContainText('Offline');
  await page.context().setOffline(false);
  await closeToast(page);
  await expect(list(page).getByText('You have no open Time Sheets')).toBeVisible();

  // A notification takes the user home in the meantime. The late reply must not bring them back.
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getEmployees).delay(reply.promise);
  await list(page).getByRole('button', { name: 'Add a Time Sheet...' }).click();
  await answer(page, 'Continue');
  await expect.poll(() => server.received(Endpoint.getEmployees)).toHaveLength(1);
  server.office.push.tap({ body: 'Gone', additionalData: { mloType: MarloNotificationType.taskDeleted } });
  await expect(list(page)).toHaveCount(0);
  reply.resolve();
  await expect.poll(() => execute(page, 'SELECT 1 FROM Employee LIMIT 1')).toHaveLength(1);

  await page.locator('app-home').getByText('Time Sheets', { exact: true }).click();
  await list(page).getByRole('button', { name: 'Add a Time Sheet...' }).click();
  await expect(problems(page)).toHaveText(['Time Sheet Reference is required', 'At least one Line is required']);
  await page.getByRole('button', { name: 'Employee:' }).click();
  await pick(page, 'Wayne Sykes');
  await expect(alert(page)).toContainText('The selected account is on hold.');
  await answer(page, 'Close');
  await page.locator('app-mlo-select-dialog').getByRole('button', { name: 'Cancel' }).click();

  await addFirstLine(page, 'Q1054', 'JOINERS');
  // The user closes a list that is still being downloaded, and goes on.
  const download = Promise.withResolvers<void>();
  server.next(Endpoint.getEmployees).delay(download.promise);
  await editor(page).getByRole('button', { name: 'Pay Code:' }).click();
  await pullDown(page, page.locator('app-mlo-select-dialog ion-content'));
  await page.locator('app-mlo-select-dialog').getByRole('button', { name: 'Cancel' }).click();
  await hours(page).fill('8');
  await finish(page);
  download.resolve();
  await save(page);
  await expect(toast(page)).toContainText('Time Sheet Reference is required.');
  await closeToast(page);
  await tab(page, 'Time Sheet');
  await header(page).getByLabel('Time Sheet Reference').fill('Gate 4');
  await header(page).getByRole('button', { name: 'Auto' }).click();
  await answer(page, 'Replace');
  await expect(header(page).getByLabel('Time Sheet Reference')).toHaveValue(/^\d\d\/\d\d-\d\d$/);
  await save(page);
  await closeToast(page);
  await execute(
    page,
    `INSERT INTO Attachment (uuid, documentUuid, dateTaken, imageData)
    SELECT 'photo', uuid, '2026-03-27T09:30:00.000Z', 'data:image/jpeg;base64,/9j/4AAQ' FROM TimeSheet`,
  );

  await list(page).getByRole('button', { name: 'Add a Time Sheet...' }).click();
  await expect(problems(page).first()).toHaveText(
    /^There is already a Time Sheet in the Outbox for Tom Barker \(you\)/,
  );
  await page.getByRole('button', { name: 'Processing Date:' }).click();
  // Confirming the same day is no change: the app must not ask whether to save it.
  await page.getByRole('button', { name: /^(OK|Select)$/ }).click();
  await page.locator('ion-header:visible').getByRole('button', { name: 'Back' }).click();
  await list(page).getByRole('button', { name: 'back' }).click();

  const { employees, timeSheets } = server.office.booksOf(1);
  const tom = employees.find(({ staffReference }) => staffReference === 'TBARKER')!;
  tom.staffReference = 'TBARKER2';
  await page.locator('app-home').getByText('Outbox', { exact: true }).click();
  const row = outbox(page).locator('ion-item-sliding', { hasText: 'Tom Barker' });
  await tapOption(row, 'Send');
  await expect(toast(page)).toContainText('TBARKER is not on the staff');
  await closeToast(page);
  tom.staffReference = 'TBARKER';
  // After an empty reply, the time sheet may have arrived: sending it again could pay the hours twice.
  server.next(Endpoint.sendTimeSheetOutbox).answer('');
  await tapOption(row, 'Send');
  await expect(toast(page)).toContainText('Please look in Brimley before you send them again.');
  await closeToast(page);
  await tapOption(row, 'Send');
  await expect(toast(page)).toContainText('Time Sheet sent successfully');
  await closeToast(page);
  const sent = server.received(Endpoint.sendTimeSheetOutbox).at(-1);
  expect(sent!.body['photoData']).toMatchObject([{ staffReference: 'TBARKER', photo: { imageData: '/9j/4AAQ' } }]);
  expect(timeSheets).toHaveLength(1);

  await outbox(page).locator('ion-segment-button', { hasText: 'Sent Items' }).click();
  await outbox(page).getByText('Tom Barker').click();
  await expect(header(page).getByText('This Time Sheet has already been submitted')).toBeVisible();
  await tab(page, 'Lines');
  await rows(page).click();
  await expect(editor(page).getByText('This Time Sheet has already been submitted')).toBeVisible();
  await expect(hours(page)).toBeDisabled();
  await done(page);
  await expect(editor(page)).toHaveCount(0);
});

test('a time sheet given to the wrong colleague and back keeps overtime and allowances', async ({ page, server }) => {
  server.office.companies[0]!.companyParameters.gangTimeSheetsAllowed = false;
  const { employees, timeSheets } = server.office.booksOf(1);
  const payCodes = employees.find(({ staffReference }) => staffReference === 'TBARKER')!.paymentsAndDeductions;
  payCodes.find(({ Description }) => Description === 'Lodging allowance')!.Rate = 0;
  const giveTo = async (name: string) => {
    await tab(page, 'Time Sheet');
    await page.getByRole('button', { name: 'Employee:' }).click();
    await answer(page, 'Continue');
    await pick(page, name);
    await tab(page, 'Lines');
    await expect(rows(page).filter({ hasText: name })).toHaveCount(2);
  };

  await startAs(page, 'tom');
  await addSheet(page);
  await addFirstLine(page, 'Q1054', 'GWGANG');
  await choose(page, 'Pay Code', 'Overtime, double time');
  await hours(page).fill('3');
  await addNextLine(page, 'Same Day');
  await choose(page, 'Pay Code', 'Lodging allowance');
  await hours(page).fill('1');
  await rate(page).fill('62.5');
  await finish(page);

  await giveTo('Shaun Birks'); // is self-employed and has no pay codes
  await expect(rows(page).getByLabel('Needs attention:')).toHaveCount(2);
  await save(page);
  await expect(toast(page)).toContainText("One or more of this Time Sheet's Lines is not valid.");
  await closeToast(page);
  await giveTo('Tom Barker');
  await save(page);
  await closeToast(page);
  await sendSheet(page);
  expect(timeSheets[0]!.details).toMatchObject([
    { payrollPaymentCode: 3, labourRate: 54.8, lineTotal: 164.4 },
    { payrollPaymentCode: 6, labourRate: 62.5, lineTotal: 62.5 },
  ]);
});

test('users who enter only their own hours cannot choose colleagues or see rates', async ({ page, server }) => {
  await startAs(page, 'ellie');
  server.next(Endpoint.getEmployees).refuse('Payroll is busy');
  await openNewSheet(page);
  await closeToast(page);
  await expect(page.getByRole('button', { name: 'Employee: Ellie Fairburn (you)' })).toBeVisible();
  await header(page).getByRole('button', { name: 'Auto' }).click();
  await header(page).getByLabel('Internal Reference').fill('Van 3');
  await page.getByRole('button', { name: 'Employee:' }).click();
  await pick(page, 'Iain Morrison');
  await expect(alert(page)).toContainText('You can only process your own Time Sheets.');
  await answer(page, 'Close');
  await page.locator('app-mlo-select-dialog').getByRole('button', { name: 'Cancel' }).click();

  await addFirstLine(page, 'Q1054', 'JOINERS');
  await expect(editor(page).getByRole('button', { name: 'Employee:' })).toHaveAttribute('aria-disabled', 'true');
  await expect(editor(page).getByRole('button', { name: 'Pay Code:' })).toHaveCount(0);
  await expect(rate(page)).toHaveCount(0);
  await hours(page).fill('7.5');
  await choose(page, 'Pay Type', 'Deduction'); // has several codes but no default
  await expect(editor(page).locator('mlo-problem-bar')).toContainText('No Pay Code available for selected Employee');
  await choose(page, 'Pay Type', 'Payment');
  await finish(page);
  await save(page);
  await closeToast(page);
  await sendSheet(page);
  expect(server.office.booksOf(4).timeSheets[0]!.details).toMatchObject([
    { payrollPaymentCode: 1, labourRate: 16.4, lineTotal: 123 },
  ]);
});

test('only "Done" saves the changes to a line, however the editor is closed', { tag: '@ios' }, async ({ page }) => {
  await startAs(page, 'tom');
  await page.goto('/'); // with animations, which swiping needs
  await addSheet(page);
  await addFirstLine(page, 'Q1054', 'JOINERS');
  await hours(page).fill('8'); // the list of options is still closing
  await page.waitForTimeout(700);
  await drag(page, [195, 60], [195, 700]);
  await expect(alert(page)).toContainText('This line has not yet been completed.');
  await answer(page, 'Cancel');
  await finish(page);

  await rows(page).click();
  await hours(page).fill('9');
  await pressBackKey(page);
  await answer(page, 'Discard');
  await expect(rows(page)).toHaveText(/8 \(HR\) \| Joiners, second fix/);
  await rows(page).click();
  await editor(page).getByRole('button', { name: 'Remove Line' }).click();
  await answer(page, 'Remove');
  await expect(lines(page).getByText('This Time Sheet has no Lines')).toBeVisible();
});
