import type { Locator, Page } from '@playwright/test';
import { blankEntry, type DiaryEntry, lengthOf } from '../back-office/areas/diary-entry.ts';
import { daysFromToday } from '../back-office/dates.ts';
import type { PracticeServer } from '../back-office/server.ts';
import { DiaryEntryAction } from '../src/app/infrastructure/enums/diary.ts';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { alert, answer, choose, closeToast, drag, enter, pressBackKey, swipeBackAndLetGo, toast } from './actions.ts';
import { expect, test } from './journey.ts';
import { startAs } from './sign-in.ts';

const diary = (page: Page) => page.locator('app-my-diary');
const schedule = (page: Page) => page.locator('mlo-event-schedule');
const dialog = (page: Page) => page.locator('mlo-diary-entry-editor');
const row = (page: Page, purpose: string) => schedule(page).getByRole('button', { name: purpose });
const tap = (place: Locator, name: string) => place.getByRole('button', { name, exact: true }).click();

const today = daysFromToday(0);
const tomorrow = daysFromToday(1);

/** Replaces all diary entries, including those that come from tasks and opportunities. */
function keep({ office }: PracticeServer, ...entries: Partial<DiaryEntry>[]): DiaryEntry[] {
  const { diary } = Object.assign(office.booksOf(1), { opportunities: [], taskLists: [] });
  const given = entries.map((entry, i) => ({ ...blankEntry(), id: i + 1, duration: lengthOf(60), ...entry }));
  diary.splice(0, diary.length, ...given);
  return diary;
}

const meeting = { entryType: 'MEETING', purpose: 'Kick-off', startDate: `${today}T10:00:00`, notes: 'Bring boots' };

async function openDiary(page: Page): Promise<void> {
  await startAs(page, 'sarah');
  await page.locator('app-home').getByText('My Diary').click();
  await expect(diary(page).locator('.mask')).toHaveCount(0);
}

async function chooseAction(page: Page, action: string): Promise<void> {
  await tap(dialog(page), 'Edit');
  await tap(page.locator('mlo-action-picker'), action);
}

test('adding, editing and removing an entry also changes the back office', async ({ page, server }) => {
  const entries = keep(server);
  const customers = Promise.withResolvers<void>();
  server.next(Endpoint.getCustomers).delay(customers.promise);
  await openDiary(page);
  await expect(schedule(page)).toContainText('No Diary Entries');
  await tap(diary(page), 'Add an Entry');
  await tap(dialog(page), 'Save');
  await expect(toast(page)).toContainText('Description is required');
  await pressBackKey(page); // closes only the toast
  await expect(toast(page)).toHaveCount(0);

  await enter(page, 'Description', 'Measure <b>up</b>');
  await choose(page, 'Category', 'Call');
  await choose(page, 'Contract Type', 'Quoted Works');
  await expect(dialog(page).getByRole('button', { name: 'Contract:' })).toBeDisabled();
  customers.resolve();
  await choose(page, 'Contract', 'Q1042');
  await expect(dialog(page).getByRole('button', { name: 'Customer Reference: ABBOTSMR' })).toBeVisible();
  await choose(page, 'Customer Reference', 'BRACKEN');
  await expect(dialog(page)).toContainText('does not match the default value');
  await tap(dialog(page), 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');

  await expect(dialog(page)).toContainText('Entry Details');
  await expect(dialog(page)).toContainText('Measure <b>up</b>');
  expect(entries).toMatchObject([
    ...[{ purpose: 'Measure <b>up</b>', entryType: 'CUSTOM_Call', arrangedFor: 'SWHITMORE', notes: null }],
  ]);
  expect(entries[0]).toMatchObject({ quoteNo: 1042, refNo: '1042', companyType: 'C', companyRef: 'BRACKEN' });

  await tap(dialog(page), 'Edit');
  await choose(page, 'Contract Type', 'Minor Works');
  await tap(dialog(page), 'Cancel');
  await tap(dialog(page), 'Edit');
  await expect(dialog(page).getByRole('button', { name: 'Contract: Q1042' })).toBeVisible();
  await dialog(page).getByRole('switch', { name: 'All Day' }).click();
  await dialog(page).getByRole('textbox', { name: 'Notes' }).fill('Two\nlines');
  const { quoteNumber } = server.office.booksOf(1).contracts.find(known => known.contractNumber === '1072')!;
  const changes = { purpose: 'Measure twice', quoteNo: quoteNumber, refNo: '1072' };
  Object.assign(entries[0]!, { ...changes, updatedAt: 2 }); // somebody in the office changes it, too
  await tap(dialog(page), 'Save');
  await expect(toast(page)).toContainText('has been changed by another user');
  await closeToast(page);
  await expect(dialog(page).getByRole('button', { name: 'Contract: M1072' })).toBeVisible();
  await tap(dialog(page), 'Save');
  await expect(dialog(page)).toContainText('All day');
  await expect(dialog(page)).toContainText('M 1072');
  expect(entries).toMatchObject([{ ...changes, notes: 'Two\nlines', duration: lengthOf(0), updatedAt: 3 }]);
  expect(entries[0]!.startDate).toMatch(/T00:00:00$/);

  await dialog(page).getByRole('button', { name: 'Remove Entry' }).dblclick(); // asks once
  await answer(page, 'Remove');
  await expect(dialog(page)).toHaveCount(0);
  await expect(schedule(page)).toContainText('No Diary Entries');
  expect(entries).toEqual([]);
});

test('notes and time of a meeting can be changed, and refused changes are not shown', async ({ page, server }) => {
  const [entry] = keep(server, meeting, { ...meeting, id: 2, purpose: 'Next day', startDate: `${tomorrow}T12:00:00` });
  await openDiary(page);
  await row(page, 'Kick-off').click();
  await expect(dialog(page)).toContainText('from 10:00 to 11:00');
  await expect(dialog(page).locator('app-day-grid')).toContainText('Kick-off');

  await chooseAction(page, 'Edit Notes');
  Object.assign(entry!, { startDate: `${tomorrow}T14:00:00`, updatedAt: 2 }); // somebody in the office moves it
  const notes = page.locator('mlo-input-dialog').getByRole('textbox');
  const confirm = () =>
    page
      .locator('mlo-input-dialog')
      .getByRole('button', { name: /^(OK|Enter)$/ })
      .click();
  await notes.fill('Bring boots\nand a torch');
  await confirm();
  await expect(toast(page)).toContainText('has been changed by another user');
  await closeToast(page);
  await expect(dialog(page)).not.toContainText('torch');
  await expect(dialog(page)).toContainText('from 14:00 to 15:00');
  await expect(dialog(page).locator('.diary-event')).toHaveText([/12:00.*Next day/, /14:00.*Kick-off/]);
  await tap(dialog(page), 'Close');
  await expect(alert(page)).toContainText('You have unsaved changes.');
  await answer(page, 'Cancel');

  await chooseAction(page, 'Edit Notes');
  await expect(notes).toHaveValue(/torch/);
  await page
    .locator('mlo-input-dialog')
    .getByRole('button', { name: /^(OK|Enter)$/ })
    .click();
  await expect(dialog(page)).toContainText('torch');
  expect(entry).toMatchObject({ notes: 'Bring boots\nand a torch', startDate: `${tomorrow}T14:00:00` });

  await chooseAction(page, 'Change Date / Time');
  await tap(page.locator('mlo-date-picker-dialog'), 'Select Now');
  await expect(alert(page)).toContainText('Difference:');
  await answer(page, 'No, Cancel');
  expect(server.received(Endpoint.diaryPerformAction)).toHaveLength(2);

  await chooseAction(page, 'Change Date / Time');
  await tap(page.locator('mlo-date-picker-dialog'), 'Select Now');
  await answer(page, 'Yes, Move');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  await expect(dialog(page)).toContainText('torch');
  expect(entry!.startDate).toContain(today);
});

test('refused notes stay, and are offered again with those that a colleague has written', async ({ page, server }) => {
  const [entry] = keep(server, meeting);
  await openDiary(page);
  await row(page, 'Kick-off').click();
  const input = page.locator('mlo-input-dialog');
  const confirm = () => input.getByRole('button', { name: /^(OK|Enter)$/ }).click();
  await chooseAction(page, 'Edit Notes');
  Object.assign(entry!, { notes: 'Bring hats', updatedAt: 2 });
  await input.getByRole('textbox').fill('Bring a torch');
  await confirm();
  await closeToast(page);
  await chooseAction(page, 'Change Date / Time');
  await expect(alert(page)).toContainText('You have unsaved changes.');
  await answer(page, 'Cancel');
  await chooseAction(page, 'Edit Notes');
  await confirm();
  await expect(dialog(page)).toContainText('torch');
  expect(entry!.notes).toBe('Bring hats\n\nBring a torch');
});

test('landscape orientation shows the week, in which entries can be dragged', async ({ page, server }) => {
  const [entry] = keep(server, meeting, { entryType: 'CSCS', purpose: 'Card', startDate: `${today}T08:00:00` });
  await openDiary(page);
  await row(page, 'Kick-off').click();
  await tap(dialog(page), 'Close');
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(diary(page).locator('ion-header')).toBeHidden();
  await expect(diary(page).locator('ion-footer ion-title')).toContainText(
    /\d(st|nd|rd|th).* - \d+(st|nd|rd|th) \w+ \d{4}/,
  );
  await expect(diary(page).getByRole('button', { name: 'Today' })).toBeDisabled();
  await page.setViewportSize({ width: 1024, height: 768 }); // a low screen would scroll while dragging near its edges
  await expect(diary(page).locator('ion-header')).toBeVisible();

  const event = diary(page).locator('.diary-event', { hasText: 'Kick-off' });
  const dragDown = async (purpose: string) => {
    const { x, y, width, height } = (await diary(page).locator('.diary-event', { hasText: purpose }).boundingBox())!;
    await drag(page, [x + width / 2, y + 8], [x + width / 2, y + 8 + 2 * (height + 1)]);
  };
  await dragDown('Kick-off');
  await expect(alert(page)).toHaveCount(0);
  await diary(page).getByRole('button', { name: 'Drag & Drop' }).click();
  await expect(page.locator('ion-toast')).toContainText('Drag & Drop enabled');
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await dragDown('Card');
  await expect(alert(page)).toHaveCount(0);

  await dragDown('Kick-off');
  await expect(alert(page)).toContainText('Difference: 2 hours later');
  await answer(page, 'No, Undo');
  await expect(event).toContainText('10:00');

  server.next(Endpoint.diaryPerformAction).refuse('Comments=Not today');
  await dragDown('Kick-off');
  await answer(page, 'Yes, Move');
  await expect(toast(page)).toContainText('Not today');
  await closeToast(page);
  await expect(event).toContainText('10:00');
  expect(entry!.startDate).toBe(`${today}T10:00:00`);

  // The app gets no reply to the change, nor to its check whether the change was made. The next download shows it.
  server.next(Endpoint.diaryPerformAction).cut('after');
  server.next(Endpoint.getDiaryEntries).cut('after');
  await diary(page).getByRole('button', { name: 'Drag & Drop' }).click();
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await dragDown('Kick-off');
  await answer(page, 'Yes, Move');
  await expect(toast(page)).toContainText('Not Confirmed');
  await closeToast(page);
  await expect(event).toContainText('12:00');
  expect(entry!.startDate).toBe(`${today}T12:00:00`);
  expect(server.received(Endpoint.diaryPerformAction).at(-1)!.body['action']).toMatchObject({
    ...{ entryAction: DiaryEntryAction.move, entryTime: '12:00', entryNote: null },
  });

  await diary(page).getByRole('button', { name: 'Next Week' }).click();
  await expect(event).toHaveCount(0);
  await diary(page).getByRole('button', { name: 'Today' }).click();
  await expect(event).toBeVisible();
});

test('after a change of text size, the schedule shows the same day and the week cuts no line in half', async ({
  page,
  server,
}) => {
  const purpose = 'Walk the roof with the scaffolder and agree the loading bays';
  keep(
    server,
    ...Array.from({ length: 60 }, (_, i) => ({
      ...meeting,
      purpose: `${i} ${purpose}`,
      startDate: `${daysFromToday(i)}T10:00:00`,
    })),
    { purpose: 'Photos', startDate: `${today}T12:00:00`, duration: lengthOf(30) },
  );
  await openDiary(page);
  await schedule(page).evaluate(list => list.scrollTo({ top: list.scrollHeight / 2 }));
  await expect(row(page, `31 ${purpose}`)).toBeInViewport();
  await page.evaluate(() => void (document.documentElement.style.fontSize = '200%'));
  await expect(row(page, `31 ${purpose}`)).toBeInViewport();

  await page.setViewportSize({ width: 844, height: 390 });
  const event = diary(page).locator('.diary-event', { hasText: `0 ${purpose}` });
  const lines = () =>
    event.locator('.text').evaluate(text => {
      const [{ lineHeight }, { top, bottom }] = [getComputedStyle(text), text.getBoundingClientRect()];
      return {
        count: (bottom - top) / parseFloat(lineHeight),
        isInside: bottom <= text.parentElement!.getBoundingClientRect().bottom,
      };
    });
  await expect.poll(lines).toEqual({ count: expect.closeTo(2), isInside: true });
  const short = diary(page).locator('.diary-event', { hasText: 'Photos' });
  const hidden = () => short.locator('.text').evaluate(text => text.scrollHeight - text.clientHeight);
  await expect.poll(hidden).toBe(0); // in a line of its own, the title would not be visible at all
});

test('closing the editor asks before discarding changes', async ({ page, server }) => {
  keep(server, { entryType: 'CUSTOM_Call', purpose: 'Ring Ann', startDate: `${today}T10:00:00` });
  await openDiary(page);
  await tap(diary(page), 'Add an Entry');
  await expect(dialog(page)).toBeVisible();
  await pressBackKey(page);
  await expect(alert(page)).toContainText('This entry has not yet been saved.');
  await answer(page, 'Cancel');
  await enter(page, 'Description', 'Ring Ben');
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(async () => (await dialog(page).boundingBox())!.height).toBe(390);
  await dialog(page).getByRole('button', { name: 'Date:' }).click();
  await expect(page.locator('mlo-date-picker-dialog .time')).toBeInViewport({ ratio: 1 });
  await tap(page.locator('mlo-date-picker-dialog'), 'Cancel');
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(dialog(page)).toContainText('Ring Ben');
  await tap(dialog(page), 'Cancel');
  await answer(page, 'Discard');
  await expect(dialog(page)).toHaveCount(0);

  await row(page, 'Ring Ann').click();
  await tap(dialog(page), 'Edit');
  await enter(page, 'Description', 'Ring Carol');
  await pressBackKey(page);
  await expect(alert(page)).toContainText('You have unsaved changes.');
  await answer(page, 'Cancel');
  await tap(dialog(page), 'Cancel');
  await expect(dialog(page)).toContainText('Ring Ann');
  await pressBackKey(page);
  await expect(dialog(page)).toHaveCount(0);
  expect(server.received(Endpoint.diaryPerformAction)).toEqual([]);
});

test('a notification highlights its entry, but first asks before discarding changes', async ({ page, server }) => {
  const { push } = server.office;
  const entries = keep(server, { ...meeting, startDate: `${tomorrow}T10:00:00` }, { ...meeting, purpose: 'Handover' });
  const about = (id: number, mloType = '2') => ({
    body: '',
    additionalData: { mloType, CompanyID: '1', DiaryID: `${id}` },
  });
  const marked = schedule(page).locator('[aria-current]');
  await openDiary(page);
  await expect.poll(() => push.listeners).toBe(1);
  push.tap(about(1));
  await expect(marked).toContainText('Kick-off');

  await tap(diary(page), 'Add an Entry');
  await enter(page, 'Description', 'Ring Ben');
  push.tap(about(2));
  await answer(page, 'Cancel');
  await expect(dialog(page)).toContainText('Ring Ben');
  push.tap(about(2));
  await answer(page, 'Discard');
  await expect(marked).toContainText('Handover');

  await page.goto('about:blank');
  await expect.poll(() => push.listeners).toBe(0);
  push.tap(about(1));
  await page.goto('/?ionic:animated=false');
  await expect(marked).toContainText('Kick-off');
  const downloads = () => server.received(Endpoint.getDiaryEntries).length;
  const before = downloads();
  push.tap(about(2, '3')); // the entry has been deleted
  await expect.poll(downloads).toBe(before + 1); // the diary has been reloaded
  await expect(marked).toContainText('Kick-off');

  entries.push({ ...entries[1]!, id: 3, purpose: 'Snagging' });
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getDiaryEntries).delay(reply.promise);
  push.tap(about(3));
  await expect.poll(downloads).toBe(before + 2);
  await expect(row(page, 'Handover')).toBeVisible(); // stored entries are shown during the download
  await expect(marked).toHaveCount(0);
  reply.resolve();
  await expect(marked).toContainText('Snagging');
});

test('a cancelled swipe back does not interrupt loading the diary', { tag: '@ios' }, async ({ page, server }) => {
  keep(server, meeting);
  await startAs(page, 'sarah');
  await page.goto('/'); // with animations, which swiping needs
  const home = page.locator('app-home');
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getDiaryEntries).delay(reply.promise);
  await home.getByText('My Diary').click();
  await swipeBackAndLetGo(page, home);
  reply.resolve();
  await row(page, 'Kick-off').click();
  await expect(dialog(page)).toBeVisible();
});

test('invalid replies and entries do not affect the rest of the diary', async ({ page, server }) => {
  const odd = { startDate: null, duration: null, entryType: null, purpose: null } as unknown as DiaryEntry;
  keep(server, odd, { ...odd, startDate: `${today}T09:00:00` }, meeting);
  await openDiary(page);
  await expect(row(page, 'Kick-off')).toBeVisible();
  await expect(schedule(page).getByRole('button')).toHaveCount(2);

  await pressBackKey(page);
  const reply = Promise.withResolvers<void>();
  server.next(Endpoint.getDiaryEntries).delay(reply.promise).answer({ DispatchCode: 0, statusCode: 0 });
  await page.locator('app-home').getByText('My Diary').click();
  await expect(row(page, 'Kick-off')).toBeVisible(); // stored entries are shown during the download
  reply.resolve();
  await expect(page.locator('ion-toast')).toContainText("Couldn't sync Diary Entries");
  await expect(row(page, 'Kick-off')).toBeVisible();

  await tap(diary(page), 'Add an Entry');
  await enter(page, 'Description', 'Ring Ben');
  server.next(Endpoint.diaryPerformAction).answer({});
  await tap(dialog(page), 'Save');
  await expect(toast(page)).toContainText('The request failed');
  await closeToast(page);
  await tap(dialog(page), 'Save');
  await expect(toast(page)).toContainText('Changes saved successfully!');
  expect(server.office.booksOf(1).diary.filter(({ purpose }) => purpose === 'Ring Ben')).toHaveLength(1);
});

test('an entry opens its opportunity or task, and follows changes to it', async ({ page, server }) => {
  const books = server.office.booksOf(1);
  books.diary = [];
  const opportunity = books.opportunities.find(({ assignedTo }) => assignedTo === 'SWHITMORE')!;
  Object.assign(opportunity, { jobName: 'New gym', returnDate: tomorrow, returnDone: 2 });
  const { tasks } = books.taskLists.find(({ id }) => id === 8001)!;
  const lintels = tasks.find(({ addToDiary }) => addToDiary === 1)!;
  const day = `${today}T00:00:00`;
  Object.assign(lintels, { title: 'Order lintels', startDate: day, endDate: day, duration: 0 });
  Object.assign(lintels, { completed: 2, completePercent: 0, assignedTo: 'SWHITMORE' });
  await openDiary(page);

  await row(page, 'New gym OPP RETURN DATE').click();
  await expect(dialog(page)).toContainText('will open the Opportunity');
  await expect(dialog(page).getByRole('button', { name: 'Remove Entry' })).toHaveCount(0);
  await tap(dialog(page), 'Edit');
  const editor = page.locator('ion-modal').last();
  await expect(editor.locator('#returnDate')).toBeVisible();
  await editor.locator('#returnDate button').first().click();
  await tap(page.locator('mlo-date-picker-dialog'), 'Select Today');
  await tap(editor, 'Save');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(schedule(page).locator('section', { hasText: 'TODAY' })).toContainText('New gym');

  await row(page, 'New gym OPP RETURN DATE').click();
  await tap(dialog(page), 'Edit');
  await tap(editor, 'Actions');
  await tap(page.locator('mlo-action-picker'), 'Delete Opportunity');
  await expect(toast(page)).toContainText('Opportunity Deleted');
  await expect(toast(page)).toHaveCount(0);
  await expect(schedule(page)).not.toContainText('New gym');

  await row(page, 'Order lintels').click();
  await chooseAction(page, 'Edit Task');
  await expect(page).toHaveURL(/\/tasks$/);
  const task = page.locator('ion-modal');
  await expect(task.getByRole('button', { name: 'Task Title: Order lintels' })).toBeVisible();
  await page.goto('/?ionic:animated=false');
  await page.locator('app-home').getByText('My Diary').click();
  await row(page, 'Order lintels').click();
  await chooseAction(page, 'Remove Entry');
  await expect(alert(page)).toContainText('not the underlying Task');
  await answer(page, 'Remove');
  await expect(row(page, 'Order lintels')).toHaveCount(0);
  expect(tasks).toContain(lintels);
});
