import type { Page } from '@playwright/test';
import type { DiaryEntry } from '../../back-office/areas/diary-entry.ts';
import { daysFromToday } from '../../back-office/dates.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { median } from '../../src/examples/comparisons/median-ratio.ts';
import { type Figure, timeToScreen } from './figure.ts';

const upright = { width: 390, height: 844 };
const sideways = { width: 844, height: 390 };
const event = 'mlo-event-calendar .diary-event';

export const openingSchedule: Figure = {
  what: 'turning the device to the schedule of a diary with 5,000 entries, compared with two weeks of entries',
  atMost: 1.5,
  unit: '×',
  measure: page => againstFewEntries(page, sideways, upright, 'mlo-event-schedule section button'),
};

export const openingWeek: Figure = {
  what: 'turning the device to the week overview of a diary with 5,000 entries, compared with two weeks of entries',
  atMost: 1.5,
  unit: '×',
  measure: page => againstFewEntries(page, upright, sideways, event),
};

export const turningWeeks: Figure = {
  what: 'going to the next week in a diary with 5,000 entries',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openWeek(page);
    const next = page.getByRole('button', { name: 'Next Week' });
    const times: number[] = [];
    for (let week = 1; week <= 11; week++) {
      const shown = `mlo-event-calendar:has([data-date="${daysFromToday(7 * week)}"]) .diary-event`;
      times.push(await timeToScreen(page, 'click', shown, () => next.click()));
    }
    return median(times);
  },
};

export const unlockingWeek: Figure = {
  what: 'switching Drag & Drop on and off in a diary with 5,000 entries',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openWeek(page);
    const padlock = page.getByRole('button', { name: 'Drag & Drop' });
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      const shown = `[aria-pressed="${round % 2 === 0}"]`;
      times.push(await timeToScreen(page, 'click', shown, () => padlock.click()));
    }
    return median(times);
  },
};

async function openWeek(page: Page): Promise<void> {
  await startAs(page, 'helen');
  await openDiary(page);
  await page.setViewportSize(sideways);
  await page.locator(event).first().waitFor();
}

async function openDiary(page: Page): Promise<void> {
  await page.locator('app-home').getByText('My Diary').click();
  await page.locator('mlo-event-schedule section button').first().waitFor();
}

/** The time to turn the device with all entries, as a multiple of that with two weeks of entries. */
async function againstFewEntries(page: Page, from: typeof upright, to: typeof upright, shown: string): Promise<number> {
  await startAs(page, 'helen');
  const timeToTurn = async () => {
    await openDiary(page);
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      await page.setViewportSize(from);
      await page.locator(shown).first().waitFor({ state: 'detached' });
      await page.waitForTimeout(200);
      const turn = async () => {
        await page.evaluate(() => undefined); // until the page listens for the event
        await page.setViewportSize(to);
      };
      times.push(await timeToScreen(page, 'resize', shown, turn));
    }
    await page.setViewportSize(upright);
    await page.locator('app-my-diary ion-back-button').click();
    return median(times);
  };
  await timeToTurn(); // the first turns are slower, however many entries there are
  const withAll = await timeToTurn();
  await page.route(`**/${Endpoint.getDiaryEntries}/`, async route => {
    const response = await route.fetch();
    const reply = (await response.json()) as { diaryEntries: DiaryEntry[] };
    const [first, last] = [daysFromToday(-7), daysFromToday(7)];
    const diaryEntries = reply.diaryEntries.filter(({ startDate }) => startDate >= first && startDate < last);
    await route.fulfill({ response, json: { ...reply, diaryEntries } });
  });
  return withAll / (await timeToTurn());
}
