import type { Page } from '@playwright/test';
import type { Task } from '../back-office/areas/task.ts';
import { daysFromToday } from '../back-office/dates.ts';
import type { PracticeServer } from '../back-office/server.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, choose, closeToast, drag, enter, pressBackKey, pullDown, tapOption, toast } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const list = (page: Page) => page.locator('app-task-list');
const rows = (page: Page) => list(page).locator('mlo-task');
const row = (page: Page, text: string) => rows(page).filter({ hasText: text });
const editor = (page: Page) => page.locator('mlo-task-edit');
const save = (page: Page) => editor(page).getByRole('button', { name: 'Save' });
const editText = (page: Page, text: string) => row(page, text).locator('.text').click();
const toggle = (page: Page, section: string) =>
  rows(page)
    .getByRole('button', { name: `What is in ${section}` })
    .click();

async function openTasks(page: Page, number: string, kind: 'Contracts' | 'Quotations' = 'Contracts'): Promise<void> {
  await page.locator('app-home').getByText(kind, { exact: true }).click();
  // A page that is still sliding in can't be pulled.
  await expect(page.locator('app-home')).toHaveClass(/ion-page-hidden/);
  const contracts = page.locator('app-contract-list');
  const wanted = contracts.locator('app-contract-row').filter({ hasText: number });
  await expect(contracts.getByText(`No ${kind} to show`).or(wanted)).toBeVisible();
  if (!(await wanted.isVisible())) await pullDown(page, contracts.locator('ion-content'));
  await wanted.click();
  await expect(list(page).getByText('Last Sync: ')).toBeVisible();
}

/** Adds an item to a section, and waits until the back office has numbered it. */
async function add(page: Page, kind: string, place: string): Promise<void> {
  await list(page)
    .getByRole('button', { name: `Add to ${place}` })
    .click();
  await page.locator('mlo-action-picker').getByText(kind, { exact: true }).click();
  await expect(save(page)).toBeEnabled();
}

async function finish(page: Page): Promise<void> {
  await save(page).click();
  await expect(editor(page)).toHaveCount(0);
}

function withoutList({ office }: PracticeServer) {
  const { jobName, itemNumber } = office
    .booksOf(1)
    .opportunities.find(known => !known.taskItemNumber && known.complete === 2)!;
  return { name: jobName, itemNumber };
}

/** The list of a document, as the back office has it. */
function officeList(server: PracticeServer, contractNumber: string): Task[] {
  const { contracts, taskLists } = server.office.booksOf(1);
  const { taskItemNumber } = contracts.find(contract => contract.contractNumber === contractNumber)!;
  return taskLists.find(({ id }) => id === taskItemNumber)!.tasks;
}

test('a task list is created, filled, changed and emptied, and another device sees the same', async ({
  page,
  server,
  browser,
  baseURL,
}) => {
  await startAs(page, 'sarah');
  await openTasks(page, 'Q1048');
  await expect(list(page)).toContainText('Contract has no Task List');
  await list(page).getByRole('button', { name: 'Create Task List' }).click();
  await expect(list(page)).toContainText('above to add one');
  const office = () => officeList(server, '1048').filter(({ id }) => id);

  await add(page, 'Section', 'the list');
  await enter(page, 'Task Title', 'Fit-out');
  await expect(editor(page).getByText('Assigned To')).toHaveCount(0);
  await finish(page);
  await expect(rows(page)).toHaveText([/1.*Fit-out/]);

  await add(page, 'Task', 'Fit-out');
  await enter(page, 'Task Title', 'Partitions');
  await choose(page, 'Calculate Start From', 'Section Start');
  await choose(page, 'Calculate Start From', 'Project Start');
  await enter(page, 'Duration', '300000000');
  await expect(toast(page)).toContainText('between the years 1900 and 9999');
  await closeToast(page);
  await enter(page, 'Duration', '10');
  await finish(page);
  await add(page, 'Recurring Task', 'the list');
  await enter(page, 'Task Title', 'Toolbox talk');
  await editor(page).locator('ion-segment-button').filter({ hasText: 'Recurrence' }).click();
  await choose(page, 'Recursive Pattern', 'Weekly');
  await editor(page).getByRole('checkbox', { name: 'MON' }).click();
  await enter(page, 'Recur Every', '2');
  await finish(page);
  await expect(rows(page)).toHaveText([/Fit-out/, /Toolbox talk/]);
  expect(office().filter(({ compItem }) => compItem === 2)).toMatchObject([
    { itemRef: '1', title: 'Fit-out', nestedSection: 1, prevLevel: 0 },
    { itemRef: '1.1', title: 'Partitions', duration: 10, dateMode: 17, prevLevel: office()[0]!.id },
    { itemRef: '2', title: 'Toolbox talk', compNew: 1, recPattern: 1, recRepeat: 2, recMonday: 1, recTuesday: 2 },
  ]);

  const other = await (await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })).newPage();
  await startAs(other, 'sarah');
  await openTasks(other, 'Q1048');
  await expect(rows(other)).toHaveText([/Fit-out/, /Toolbox talk/]);

  await toggle(page, 'Fit-out');
  await editText(page, 'Partitions');
  await editor(page).getByRole('checkbox', { name: 'Complete' }).click();
  await finish(page);
  await toggle(page, 'Fit-out');
  await expect(row(page, 'Partitions')).not.toContainText('(none)');
  expect(office()[1]).toMatchObject({ completed: 1, rowVersion: 2 });

  // The other device has an outdated version, so its change is refused until it knows the new one.
  await toggle(other, 'Fit-out');
  await editText(other, 'Partitions');
  await enter(other, 'Task Title', 'Walls');
  await save(other).click();
  await expect(toast(other)).toContainText('has been changed by another user');
  await closeToast(other);
  await expect(editor(other).getByRole('checkbox', { name: 'Complete' })).toBeChecked();
  await finish(other);
  expect(office()[1]).toMatchObject({ title: 'Walls', completed: 1 });

  const before = server.received(Endpoint.getTasksForDocument).length;
  await pullDown(page, list(page).locator('ion-content'));
  await expect.poll(() => server.received(Endpoint.getTasksForDocument).length).toBeGreaterThan(before);
  await toggle(page, 'Fit-out');
  await expect(row(page, 'Walls')).toBeVisible();
  for (const [text, question] of [
    ['Fit-out', 'Section is not empty'],
    ['Walls', 'This action cannot be undone.'],
    ['Toolbox talk', /will also delete its \d+ associated entries/],
    ['Fit-out', 'This action cannot be undone.'],
  ] as const) {
    await editText(page, text);
    await editor(page).getByRole('button', { name: 'Actions' }).click();
    await page.locator('mlo-action-picker').getByText('Delete Task').click();
    if (question === 'Section is not empty') {
      await expect(toast(page)).toContainText(question);
      await closeToast(page);
      await editor(page).getByRole('button', { name: 'Cancel' }).click();
      await answer(page, 'Discard');
      continue;
    }
    await expect(alert(page)).toContainText(question);
    await answer(page, 'Delete');
    await expect(editor(page)).toHaveCount(0);
    await expect(row(page, text)).toHaveCount(0);
  }
  expect(office()).toEqual([]);
  await expect(list(page)).toContainText('above to add one');
});

test('opens the task list of a quotation that was left before the list was created', async ({ page, server }) => {
  await startAs(page, 'sarah');
  await openTasks(page, 'Q1065', 'Quotations');
  const { promise, resolve } = Promise.withResolvers<void>();
  server.next(Endpoint.tasksCreateList).delay(promise);
  await list(page).getByRole('button', { name: 'Create Task List' }).dblclick();
  await list(page).locator('ion-back-button').click();
  await expect(list(page)).toHaveCount(0);
  await page.locator('app-contract-row').filter({ hasText: 'Q1065' }).click();
  await expect(list(page)).toContainText('Looking for Task List...');
  resolve();
  await add(page, 'Task', 'the list');
  await expect(editor(page).getByText('Tender Item Ref')).toBeVisible();
  await expect(editor(page).getByText('Tender Variation')).toHaveCount(0);
  await choose(page, 'Item Reference', 'SITEMAN');
  await finish(page);
  await expect(rows(page)).toHaveCount(1);
  expect(officeList(server, '1065')[1]).toMatchObject({ vivovOvevavItemRef: 'SITEMAN', vivovOvevavVariationNumber: 0 });
  expect(server.received(Endpoint.tasksCreateList)).toHaveLength(1);
});

test('asks before discarding changes, however the editor is closed', { tag: '@ios' }, async ({ page, server }) => {
  await startAs(page, 'sarah');
  await page.goto('/'); // with animations, which swiping needs
  await openTasks(page, 'Q1042');
  await toggle(page, 'Enabling works');
  await editText(page, 'Site set-up');
  await enter(page, 'Task Title', 'Cabins and fence');
  await page.waitForTimeout(700);
  await drag(page, [195, 60], [195, 700]);
  await expect(alert(page)).toContainText('Any unsaved changes will be discarded.');
  await answer(page, 'Cancel');
  await pressBackKey(page);
  await answer(page, 'Cancel');

  const { promise, resolve } = Promise.withResolvers<void>();
  server.next(Endpoint.tasksPerformAction).delay(promise).refuse('Comments=The programme is being printed');
  await save(page).click();
  await expect(editor(page)).toContainText('Syncing Changes...');
  await pressBackKey(page);
  await expect(editor(page).getByRole('button', { name: 'Cancel' })).toBeDisabled();
  resolve();
  await expect(toast(page)).toContainText('The programme is being printed');
  await closeToast(page);
  await expect(alert(page)).toHaveCount(0);
  await expect(editor(page).getByRole('button', { name: 'Task Title: Cabins and fence' })).toBeVisible();

  // The task is saved even if the list can't be reloaded.
  server.next(Endpoint.getTasksForDocument).answer({ statusCode: 1, statusMessage: 'Comments=Try again at noon' });
  await finish(page);
  await expect(page.locator('ion-toast')).toContainText(/Couldn't Sync Tasks.*Try again at noon/);
  await toggle(page, 'Enabling works');
  await editText(page, 'Cabins and fence');
  await enter(page, 'Task Title', 'Cabins');
  await finish(page);
  expect(officeList(server, '1042').find(({ itemRef }) => itemRef === '1.1')).toMatchObject({ title: 'Cabins' });

  server.next(Endpoint.getNextTaskItemRef).fail(503);
  await list(page).getByRole('button', { name: 'Add to the list' }).click();
  await page.locator('mlo-action-picker').getByText('Task', { exact: true }).click();
  await expect(page.locator('ion-toast').last()).toContainText("Couldn't reach Brimley.");
});

test('reports invalid tasks in a reply and shows the others', async ({ page, server }) => {
  await startAs(page, 'sarah');
  const odd = [
    { id: 1, prevLevel: 0, title: 'Doors <b>FD30</b>', itemRef: '1', orderBy: 2 },
    { id: 2, prevLevel: 0, orderBy: 1, startDate: 'soon' },
    { id: 3, prevLevel: 9, title: 'Nowhere' },
  ];
  server.next(Endpoint.getTasksForDocument).answer({ DispatchCode: 0, statusCode: 0, tasks: odd });
  await openTasks(page, 'Q1042');
  await expect(rows(page)).toHaveText([/\(no ref\).*\(no description\)/, /Doors <b>FD30<\/b>/]);
  await expect(list(page)).toContainText('The heading of this list is missing');
  await expect(list(page)).toContainText("1 item isn't shown");

  for (const [reply, told] of [
    ['<html>', "Couldn't sync Tasks"],
    [{ DispatchCode: 0, statusCode: 0 }, 'reply could not be understood'],
  ] as const) {
    server.next(Endpoint.getTasksForDocument).delay(1500).answer(reply); // after the finger has been lifted
    await pullDown(page, list(page).locator('ion-content'));
    await expect(page.locator('ion-toast').last()).toContainText(told);
    await expect(rows(page)).toHaveCount(2);
    await expect(list(page).locator('ion-refresher')).not.toHaveClass(/refresher-(active|refreshing)/);
  }
  await pullDown(page, list(page).locator('ion-content'));
  await expect(rows(page)).toHaveCount(7);
  await toggle(page, 'Site progress meeting');
  await rows(page).nth(7).locator('.text').click();
  await expect(editor(page)).toContainText('This Task is part of a recurring series');
  await expect(save(page)).toHaveCount(0);
  await editor(page).getByRole('button', { name: 'Done' }).click();
  await expect(editor(page)).toHaveCount(0);
});

test('an opportunity gets a task list, and a task is scheduled after the previous one', async ({ page, server }) => {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('Opportunities', { exact: true }).click();
  const opportunities = page.locator('mlo-op-details');
  const openTasksOf = (name: string) =>
    tapOption(opportunities.filter({ hasText: name }).locator('ion-item-sliding'), 'Tasks');
  const { promise, resolve } = Promise.withResolvers<void>();
  for (const isSlow of [false, true]) {
    if (isSlow) server.next(Endpoint.getTasksForDocument).delay(promise); // the stored list is shown meanwhile
    await openTasksOf('Sports hall, phase 2');
    await expect(rows(page).first()).toBeVisible();
    await list(page).locator('ion-back-button').click();
    await expect(list(page)).toHaveCount(0);
  }
  resolve();

  const { name, itemNumber } = withoutList(server);
  await openTasksOf(name);
  await expect(list(page)).toContainText('Opportunity has no Task List');
  await list(page).getByRole('button', { name: 'Create Task List' }).click();
  await add(page, 'Section', 'the list');
  await enter(page, 'Task Title', 'Tender');
  await editor(page).getByRole('button', { name: 'Start Date' }).click();
  await page.locator('mlo-date-picker-dialog').getByRole('button', { name: 'Select Today' }).click();
  await editor(page).getByRole('button', { name: 'End Date' }).click();
  await page.locator('mlo-date-picker-dialog').getByRole('button', { name: 'Select Today' }).click();
  await finish(page);
  await add(page, 'Task', 'Tender');
  await expect(editor(page).getByText('Tender Item Ref')).toHaveCount(0);
  await choose(page, 'Calculate Start From', 'Previous Item Sequential');
  await enter(page, 'Delay Before Start', '2');
  await enter(page, 'Duration', '3');
  await editor(page).getByRole('checkbox', { name: 'Auto' }).click();
  await expect(editor(page).getByRole('button', { name: /Employee: \w+/ })).toBeDisabled();
  await finish(page);

  const [created] = server.received(Endpoint.tasksCreateList);
  expect(created!.body).toMatchObject({ quoteItemNumber: itemNumber, docType: 5 });
  const { id } = server.office.booksOf(1).taskLists.at(-1)!;
  const [, , task] = server.office.booksOf(1).taskLists.find(known => known.id === id)!.tasks;
  expect(task).toMatchObject({ itemRef: '1.1', duration: 3, autoAssign: 1 });
  expect([task!.startDate, task!.endDate].map(date => date.slice(0, 10))).toEqual([2, 5].map(daysFromToday));
});

test.describe('abroad', () => {
  test.use({ timezoneId: 'Europe/Paris' });

  test('the back office gets the days that the user picked', async ({ page, server }) => {
    const pickDay = async (name: string, day: string) => {
      await page.getByRole('button', { name: `${name}:` }).click();
      const calendar = page.locator('mlo-date-picker-dialog');
      await calendar.getByRole('button', { name: day, exact: true }).click();
      await calendar.getByRole('button', { name: /^(OK|Select)$/ }).click();
      await expect(calendar).toHaveCount(0);
    };
    await startAs(page, 'sarah');
    await page.locator('app-home').getByText('Opportunities', { exact: true }).click();
    const opportunity = page.locator('mlo-op-details').filter({ hasText: 'Sports hall, phase 2' });
    await opportunity.click();
    const details = page.locator('mlo-opportunity-editor');
    await details.locator('ion-segment-button', { hasText: 'Dates' }).click();
    await pickDay('Return Date', '15');
    await details.getByRole('button', { name: 'Save' }).click();
    await expect(details).toHaveCount(0);
    expect(server.office.booksOf(1).opportunities[0]!.returnDate).toMatch(/-15$/);

    await tapOption(opportunity.locator('ion-item-sliding'), 'Tasks');
    await add(page, 'Task', 'the list');
    await enter(page, 'Task Title', 'Survey');
    await pickDay('Start Date', '15');
    await pickDay('End Date', '17');
    await finish(page);
    const tasks = server.office.booksOf(1).taskLists.flatMap(list => list.tasks);
    const survey = tasks.find(({ title }) => title === 'Survey')!;
    expect([survey.startDate, survey.endDate].map(date => date.slice(8, 10))).toEqual(['15', '17']);
  });
});
