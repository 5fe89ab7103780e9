import { provideBrowser } from './browser.ts';
import { run } from './command.ts';
import { filteringApprovals, openingAttachments, openingLongApproval } from './figures/approvals.ts';
import { findingContracts, openingSection } from './figures/contract-enquiries.ts';
import { openingOrders, savingDelivery, searchingOrders, typingDelivered } from './figures/deliveries.ts';
import { openingSchedule, openingWeek, turningWeeks, unlockingWeek } from './figures/diary.ts';
import { storingDownload } from './figures/downloads.ts';
import { type Figure, measure, measuredApp } from './figures/figure.ts';
import { findingOpportunities, openingStage } from './figures/opportunities.ts';
import { scrollingOutbox } from './figures/outbox.ts';
import { openingPickList, searchingPickList } from './figures/pick-lists.ts';
import { savingOrder, typingQuantity } from './figures/purchase-orders.ts';
import { startUp } from './figures/start-up.ts';
import { changingDate, drawingTimeline, openingTasks, scrollingTimeline, searchingContracts } from './figures/tasks.ts';
import { openingLine, savingTimeSheet, typingHours } from './figures/time-sheets.ts';

const figures: readonly Figure[] = [
  storingDownload,
  startUp,
  openingPickList,
  searchingPickList,
  savingOrder,
  typingQuantity,
  savingTimeSheet,
  typingHours,
  openingLine,
  scrollingOutbox,
  findingContracts,
  openingSection,
  openingOrders,
  searchingOrders,
  typingDelivered,
  savingDelivery,
  filteringApprovals,
  openingLongApproval,
  openingAttachments,
  searchingContracts,
  openingTasks,
  changingDate,
  drawingTimeline,
  scrollingTimeline,
  findingOpportunities,
  openingStage,
  openingSchedule,
  openingWeek,
  turningWeeks,
  unlockingWeek,
];

console.log('Building the app…');
const optimised = 'ng build -c development,measured';
const build = await run(
  `${optimised} --output-path=${measuredApp} &&
   ${optimised} --output-path=${measuredApp}/browser/one-row --base-href=/one-row/browser/ --browser=src/examples/one-row.ts`,
  { quietly: true },
);
if (!build.succeeded || !(await provideBrowser())) {
  console.error(build.succeeded ? 'There is no Chromium or Chrome to measure in.' : build.output);
  process.exit(1);
}

for (const figure of figures) {
  const { what, atMost, unit } = figure;
  const value = await measure(figure);
  const isMet = value <= atMost;
  if (!isMet) process.exitCode = 1;
  console.log(`${isMet ? '✓' : '✗'} ${value.toFixed(unit === '×' ? 2 : 0)} ${unit} (at most ${atMost}): ${what}`);
}
