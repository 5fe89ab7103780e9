import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withComparableTexts } from '../../../infrastructure/utils/back-office-texts';
import { withChanges } from '../../../infrastructure/utils/changes';
import { localDay, toUkTime } from '../../../infrastructure/utils/dates';
import { compare } from '../../../infrastructure/utils/money';
import type { TaskList } from '../../../services/task-lists/marlo-tasks.service';
import { TaskDateMode } from './date-mode';
import { ownTextOf, type Task, taskTable } from './task';

/** Columns that are not sent: local ones, and the address, which only the back office changes. */
const unsent = new Set([
  ...['uuid', 'companyUuid', 'relatedDocServerId', 'relatedDocType'],
  ...['address1', 'address2', 'addressTown', 'addressCounty', 'addressPostCode'],
]);
const sentColumns = taskTable.columns.filter(name => !unsent.has(name));
const sentNames: Partial<Record<string, string>> = { serverId: 'id', sortOrder: 'orderBy' };

/** The payload of a task. An item with a missing ancestor has no level. */
export function toDTO(task: Task, taskListId: number, treeLevel?: number): object {
  const sent = sentColumns.map(name => {
    const value = task[name];
    return [sentNames[name] ?? name, typeof value === 'boolean' ? (value ? 1 : 2) : value];
  });
  return {
    ...(Object.fromEntries(sent) as object),
    startDate: toUkTime(task.startDate),
    endDate: toUkTime(task.endDate),
    completeDate: toUkTime(task.completeDate),
    quoteNo: taskListId,
    treeLevel,
    vivovOvevavItemNum: task.vivovOvevavItemNum ?? 0,
    vivovOvevavItemRef: task.vivovOvevavItemRef ?? '',
    vivovOvevavVariationNumber: task.vivovOvevavVariationNumber ?? 0,
  };
}

/** Whether the back office has saved the task. Equal content is not enough, as it may not have changed. */
export function isSaved(sent: Task, found: Task): boolean {
  if (sent.serverId === null) return identityOf(found) === identityOf(sent);
  if (found.rowVersion === sent.rowVersion) return false;
  const contentOf = (task: Task): unknown[] => Object.values(toDTO(comparable(task), 0));
  const values = contentOf(found);
  return contentOf(sent).every((value, i) => isAlike(value, values[i]));
}

/** Tells new tasks apart, which have no id yet. The back office may round the figures, so they don't count. */
function identityOf(task: Task): string {
  const { prevLevel, itemRef, title, multilineText, assignedTo, startDate, endDate } = comparable(task);
  return [prevLevel, itemRef, title, multilineText, assignedTo, startDate, endDate].join('\n');
}

/** The task in a form to compare: the back office assigns ids and reformats dates, whose time doesn't matter. */
export function comparable(record: Task): Task {
  const task = withComparableTexts(record);
  return withChanges(task, {
    ...{ serverId: 0, rowVersion: 0, itemNumber: 0, sortOrder: 0, textFileNo: 0 },
    duration: task.dateMode === TaskDateMode.fixed ? 0 : task.duration, // follows from fixed dates
    multilineText: ownTextOf(task) || null, // '' if the user has typed a text and deleted it again
    startDate: localDay(task.startDate),
    endDate: localDay(task.endDate),
    completeDate: localDay(task.completeDate),
  });
}

/** The back office replaces empty values, and stores whole numbers: 12.5 % becomes 12 or 13 %. */
function isAlike(sent: unknown, found: unknown): boolean {
  const [a, b] = [sent || 0, found || 0];
  return a === b || (typeof a === 'number' && typeof b === 'number' && compare(Math.abs(a - b), 1) < 0);
}

/** The back office's codes for kinds of documents, in requests about one of their tasks. */
const TaskSourceBrimleyType = { opportunity: 1, quote: 2, contract: 3 } as const;
const taskSources = {
  [TaskDocumentType.opportunity]: TaskSourceBrimleyType.opportunity,
  [TaskDocumentType.quote]: TaskSourceBrimleyType.quote,
  [TaskDocumentType.contract]: TaskSourceBrimleyType.contract,
};
/** The codes in requests about a whole list. */
const listSources = {
  [TaskDocumentType.opportunity]: 5,
  [TaskDocumentType.quote]: 6,
  [TaskDocumentType.contract]: 7,
};

/** Names the document in a request that changes one of its tasks. */
export function taskSourceOf({ documentType, parentDocument }: TaskList): { taskType: number; oppQuoteNum: number } {
  const isOpportunity = documentType === TaskDocumentType.opportunity;
  const oppQuoteNum = isOpportunity ? parentDocument.id : parentDocument.projectId;
  return { taskType: taskSources[documentType], oppQuoteNum: oppQuoteNum ?? 0 };
}

/** Names the document in the request that creates its list. */
export function listSourceOf({ documentType, parentDocument }: TaskList): { quoteItemNumber: number; docType: number } {
  const isOpportunity = documentType === TaskDocumentType.opportunity;
  const quoteItemNumber = isOpportunity ? parentDocument.itemNumber : parentDocument.quoteNumber;
  return { quoteItemNumber: quoteItemNumber ?? 0, docType: listSources[documentType] };
}
