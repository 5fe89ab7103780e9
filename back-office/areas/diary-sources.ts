import type { Books } from '../books.ts';
import { blankEntry, type DiaryEntry, lengthOf } from './diary-entry.ts';
import { no, type Task, yes } from './task.ts';

/** The dates of an opportunity that the diary reminds of, until they are done. */
const opportunityDates = [
  ['OPP RETURN DATE', 'returnDate', 'returnDone'],
  ['OPP DECISION DATE', 'decisionDate', 'decisionDone'],
  ['OPP CLOSE DATE', 'estimatedCloseDate', 'closeDone'],
] as const;

/** What a user's tasks and opportunities put into the diary. It is made anew each time, and so follows them. */
export function sourceEntries(books: Books, staffReference: string): DiaryEntry[] {
  return [...taskEntries(books, staffReference), ...opportunityEntries(books, staffReference)];
}

/** Takes a task out of the diary; it stays in its list. Gives false for what is none. */
export function removeTask(entryId: number, { taskLists }: Books): boolean {
  const task = taskLists.flatMap(({ tasks }) => tasks).find(known => known.id > 0 && idOf(known) === entryId);
  if (task) task.addToDiary = no;
  return !!task;
}

function taskEntries({ taskLists, contracts, opportunities }: Books, staffReference: string): DiaryEntry[] {
  return taskLists.flatMap(({ id: taskListId, tasks }) => {
    const refNo =
      contracts.find(({ taskItemNumber }) => taskItemNumber === taskListId)?.contractNumber ??
      opportunities.find(({ taskItemNumber }) => taskItemNumber === taskListId)?.oppNumber ??
      '';
    return tasks
      .filter(task => task.addToDiary === yes && task.completed === no && task.assignedTo === staffReference)
      .filter(({ startDate }) => isKnown(startDate))
      .map(task => {
        const { address1, address2, addressTown, addressCounty, addressPostCode } = task;
        return {
          ...blankEntry(),
          ...{
            id: idOf(task),
            updatedAt: task.rowVersion,
            entryType: 'TASK',
            entrySourceId: task.id,
            taskListId,
            refNo,
          },
          ...{ startDate: task.startDate, duration: lengthOf(0), arrangedFor: staffReference },
          ...{ purpose: task.title, notes: task.multilineText, functionType: 'Q' },
          ...{ address1, address2, addressTown, addressCounty, addressPostCode },
        };
      });
  });
}

function opportunityEntries({ opportunities }: Books, staffReference: string): DiaryEntry[] {
  return opportunities
    .filter(({ assignedTo }) => assignedTo === staffReference)
    .flatMap(opportunity =>
      opportunityDates.flatMap(([entryType, day, done], i) => {
        if (opportunity[done] === yes || !isKnown(opportunity[day])) return [];
        return {
          ...blankEntry(),
          ...{ id: 2_000_000 + 10 * opportunity.id + i, updatedAt: opportunity.rowVersion, entryType },
          ...{ startDate: `${opportunity[day].slice(0, 10)}T00:00:00`, duration: lengthOf(0) },
          ...{ purpose: opportunity.jobName, refNo: opportunity.oppNumber, entrySourceId: opportunity.id },
          ...{ arrangedFor: staffReference, companyRef: opportunity.clientRef },
        };
      }),
    );
}

/** No other entry has such a number. */
function idOf({ id }: Pick<Task, 'id'>): number {
  return 1_000_000 + id;
}

/** Not one of the dates that stand for none. */
function isKnown(date: string): boolean {
  return date > '1901';
}
