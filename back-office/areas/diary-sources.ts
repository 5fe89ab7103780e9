import type { Books } from '../books.ts';
import { blankEntry, type DiaryEntry, lengthOf } from './diary-entry.ts';
import { no, type Task, yes } from './task.ts';

/** Dates of an opportunity that appear in the diary until they are marked as done. */
const opportunityDates = [
  ['OPP RETURN DATE', 'returnDate', 'returnDone'],
  ['OPP DECISION DATE', 'decisionDate', 'decisionDone'],
  ['OPP CLOSE DATE', 'estimatedCloseDate', 'closeDone'],
] as const;

/** Diary entries for a user's tasks and opportunities, generated on every request. */
export function sourceEntries(books: Books, staffReference: string): DiaryEntry[] {
  return [...taskEntries(books, staffReference), ...opportunityEntries(books, staffReference)];
}

/** Removes a task from the diary but not from its list. Returns false if the entry is not a task. */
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

/** The id of a task's diary entry, in a range that no other entries use. */
function idOf({ id }: Pick<Task, 'id'>): number {
  return 1_000_000 + id;
}

/** Missing dates are stored as days in 1899 or 1900. */
function isKnown(date: string): boolean {
  return date > '1901';
}
