import type { Page } from '@playwright/test';
import { pullDown } from '../../e2e/actions.ts';
import { startAs } from '../../e2e/sign-in.ts';
import { median } from '../../src/examples/comparisons/median-ratio.ts';
import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { type Figure, longestPause, timeToChange, timeToScreen } from './figure.ts';

const longTimeline = '/examples/long-timeline?ionic:animated=false';

export const searchingContracts: Figure = {
  what: 'searching 5,000 contracts',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await openContracts(page);
    const search = page.locator('app-contract-list').getByRole('searchbox');
    const times: number[] = [];
    // The search field is debounced; the delay does not count.
    for (const text of ['9', '', '8', '', '7', '', '6', '', '5', '', '4'])
      times.push(await timeToChange(page, 'ionInput', 'app-contract-row', () => search.fill(text)));
    return median(times);
  },
};

export const openingTasks: Figure = {
  what: 'expanding a section of 1,000 tasks after scrolling to its end, in the list and on the timeline',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openLongList(page);
    const inTree: number[] = [];
    const onTimeline: number[] = [];
    await toggleInTree(page);
    await scrollToEnd(page);
    for (let round = 0; round < 11; round++)
      inTree.push(await timeToChange(page, 'click', 'mlo-task:nth-of-type(2)', () => toggleInTree(page)));
    await page.locator('ion-segment-button', { hasText: 'Timeline' }).click();
    const section = page.locator('mlo-gantt [aria-expanded]').first();
    for (let round = 0; round < 11; round++)
      onTimeline.push(await timeToChange(page, 'click', '.labels > :nth-child(2)', () => section.click()));
    return Math.max(median(inTree), median(onTimeline));
  },
};

export const changingDate: Figure = {
  what: 'showing a changed date after the back office has replied, in the list and on the timeline',
  atMost: 100,
  unit: 'ms',
  async measure(page) {
    await openLongList(page);
    const inTree: number[] = [];
    const onTimeline: number[] = [];
    await toggleInTree(page);
    for (let day = 10; day < 15; day++) {
      await page.locator('mlo-task:nth-of-type(2) .text').click();
      await page.locator('mlo-task-edit').waitFor(); // the row has been highlighted by then
      inTree.push(await timeFromReply(page, 'mlo-task:nth-of-type(2)', () => changeEnd(page, day)));
      await page.waitForTimeout(1500); // for the list to reload
    }
    await page.locator('ion-segment-button', { hasText: 'Timeline' }).click();
    await page.locator('ion-segment-button', { hasText: 'All' }).click();
    await page.locator('mlo-gantt [aria-expanded]').first().click();
    for (let day = 15; day < 20; day++) {
      await page.locator('mlo-gantt .row:nth-child(2) button').click();
      onTimeline.push(await timeFromReply(page, 'mlo-gantt .row:nth-child(2)', () => changeEnd(page, day)));
      await page.waitForTimeout(1500); // for the list to reload
    }
    return Math.max(median(inTree), median(onTimeline));
  },
};

export const drawingTimeline: Figure = {
  what: 'drawing a timeline of 2,000 tasks, all expanded',
  atMost: 200,
  unit: 'ms',
  async measure(page) {
    await page.goto(longTimeline);
    const times: number[] = [];
    for (let round = 0; round < 11; round++) {
      times.push(await timeToScreen(page, 'click', 'mlo-gantt .bar', () => draw(page)));
      await draw(page);
      await page.locator('mlo-gantt').waitFor({ state: 'detached' });
    }
    return median(times);
  },
};

export const scrollingTimeline: Figure = {
  what: 'the longest time between two frames while scrolling through that timeline',
  atMost: 50,
  unit: 'ms',
  async measure(page) {
    await page.goto(longTimeline);
    await draw(page);
    await page.mouse.move(300, 500);
    return longestPause(page, async () => {
      for (const [x, y] of [
        [0, 1500],
        [400, 0],
      ] as const)
        while (!(await isAtEnd(page, x ? 'x' : 'y'))) {
          await page.mouse.wheel(x, y);
          await page.waitForTimeout(30);
        }
    });
  },
};

const draw = (page: Page) => page.getByRole('button', { name: 'Draw' }).click();

/** Renders all rows, and goes back to the top. */
async function scrollToEnd(page: Page): Promise<void> {
  await page.mouse.move(200, 500);
  while (await page.locator('app-task-list .infinite-scroll-enabled').count()) await page.mouse.wheel(0, 10_000);
  await page.mouse.wheel(0, -1_000_000);
}

const toggleInTree = (page: Page) => page.locator('mlo-task [aria-expanded]').first().click();

function isAtEnd(page: Page, axis: 'x' | 'y'): Promise<boolean> {
  return page
    .locator('mlo-gantt')
    .evaluate(
      ({ scrollLeft, scrollTop, scrollWidth, scrollHeight, clientWidth, clientHeight }, axis) =>
        axis === 'x' ? scrollLeft + clientWidth >= scrollWidth - 1 : scrollTop + clientHeight >= scrollHeight - 1,
      axis,
    );
}

async function openContracts(page: Page): Promise<void> {
  await startAs(page, 'helen');
  await page.locator('app-home').getByText('Contracts', { exact: true }).click();
  await page.getByText('No Contracts to show').waitFor();
  await pullDown(page, page.locator('app-contract-list ion-content'));
  await page.locator('app-contract-row').first().waitFor({ timeout: 120_000 });
}

/** Its first section has half of its 2,000 tasks. */
async function openLongList(page: Page): Promise<void> {
  await openContracts(page);
  await page.locator('app-contract-row').first().click();
  await page.locator('mlo-task').first().waitFor();
}

async function changeEnd(page: Page, day: number): Promise<void> {
  const editor = page.locator('mlo-task-edit');
  await editor.getByRole('button', { name: 'End Date:' }).click();
  const calendar = page.locator('mlo-date-picker-dialog');
  await calendar.getByRole('button', { name: String(day), exact: true }).click();
  await calendar.getByRole('button', { name: /^(OK|Select)$/ }).click();
  await editor.getByRole('button', { name: 'Save' }).click();
}

/** Milliseconds from the reply to a saved task until a change to an element has been painted. */
async function timeFromReply(page: Page, element: string, save: () => Promise<void>): Promise<number> {
  const shown = page.evaluate(
    element =>
      new Promise<number>(resolve => {
        const read = () => document.querySelector(element)?.outerHTML;
        const before = read();
        const look = () => {
          if (read() === before) requestAnimationFrame(look);
          else setTimeout(() => resolve(performance.now()));
        };
        look();
      }),
    element,
  );
  await save();
  const replied = (code: number) =>
    performance.getEntriesByType('resource').findLast(({ name }) => name.includes(`/${code}/`)) as
      PerformanceResourceTiming | undefined;
  return (await shown) - (await page.evaluate(replied, Endpoint.tasksPerformAction))!.responseEnd;
}
