import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { number, objectOf, oneOf, text } from '../body.ts';
import type { Books } from '../books.ts';
import { type Area, lostNumbers, message, Refusal } from '../message.ts';
import { isQuotation } from './contracts.ts';
import { occurrencesOf } from './recurring-tasks.ts';
import { blankTask, no, officeTime, type SentTask, type Task, taskFields, yes } from './task.ts';

/** The items of one list, its root first. */
export interface TaskList {
  id: number;
  tasks: Task[];
  /** Ids are never given twice, even if the last task has gone. */
  lastTaskId: number;
}

/** The document's codes: `sources` in messages about its tasks, `documentTypes` in the one that creates its list. */
const sources = { opportunity: 1, quotation: 2, contract: 3 };
const documentTypes = { opportunity: 5, quotation: 6, contract: 7 };
const actions = { save: 2, delete: 3 };

/** A document that can have a task list. */
interface TaskDocument {
  kind: keyof typeof sources;
  id: number;
  quoteItemNumber: number | null;
  name: string;
  /** The stored document, which holds the number of its task list. */
  record: { taskItemNumber: number | null };
}

export const tasksArea: Area = {
  [Endpoint.getTasksForDocument]: message(
    { companyId: number, documentId: number, documentType: oneOf({ tasks: 2 }), lastKnownRowVersion: number },
    ({ body, device, office }) => ({
      tasks: listOf(body.documentId, office.booksFor(device.user, body.companyId)).tasks,
    }),
  ),

  [Endpoint.getNextTaskItemRef]: message(
    { companyId: number, prevItemRef: text, currentTreeLevel: number, parentItemRef: text },
    ({ body: { prevItemRef, parentItemRef } }) => {
      const [, before = '', last = '0'] = /^(.*?)(\d+)$/.exec(prevItemRef) ?? [];
      if (prevItemRef) return { nextItemRef: last === '0' ? `${prevItemRef}.1` : `${before}${Number(last) + 1}` };
      return { nextItemRef: parentItemRef ? `${parentItemRef}.1` : '1' };
    },
  ),

  [Endpoint.tasksPerformAction]: message(
    {
      companyId: number,
      actionType: oneOf(actions),
      task: objectOf(taskFields),
      taskType: oneOf(sources),
      oppQuoteNum: number,
    },
    ({ body: { companyId, actionType, task }, device, office }) => {
      const list = listOf(task.quoteNo, office.booksFor(device.user, companyId));
      const { id, rowVersion } = actionType === actions.delete ? remove(task, list) : save(task, list);
      return { taskId: id, taskRowVersion: rowVersion };
    },
    ({ body: { companyId, task, taskType, oppQuoteNum }, office }) => {
      const owner = documentsIn(office.booksOf(companyId)).find(({ record }) => record.taskItemNumber === task.quoteNo);
      const isOwner = !owner || (sources[owner.kind] === taskType && owner.id === oppQuoteNum);
      const list = office.booksOf(companyId).taskLists.find(({ id }) => id === task.quoteNo);
      const stored = list?.tasks.find(({ id }) => id === task.id);
      return [
        ...(isOwner ? [] : [`list ${task.quoteNo} belongs to ${owner.kind} ${owner.id}`]),
        ...lostNumbers(task, stored, 'itemNumber', 'textFileNo'),
      ];
    },
  ),

  [Endpoint.tasksCreateList]: message(
    { companyId: number, quoteItemNumber: number, docType: oneOf(documentTypes) },
    ({ body: { companyId, quoteItemNumber, docType }, device, office }) => {
      const books = office.booksFor(device.user, companyId);
      const owner = documentsIn(books).find(
        document => documentTypes[document.kind] === docType && document.quoteItemNumber === quoteItemNumber,
      );
      if (!owner) throw new Refusal(`There is no document ${quoteItemNumber}`);
      if (owner.record.taskItemNumber) throw new Refusal(`${owner.name} already has a Task List`);
      const id = Math.max(8500, ...books.taskLists.map(list => list.id)) + 1;
      const root = { ...blankTask(), multilineText: owner.name, title: 'Tasks', quoteNo: id };
      books.taskLists.push({ id, tasks: [root], lastTaskId: firstIdOf(id) - 1 });
      owner.record.taskItemNumber = id;
      return { taskListItemNum: id };
    },
  ),
};

function documentsIn({ contracts, opportunities }: Books): TaskDocument[] {
  return [
    ...opportunities.map(opportunity => ({
      kind: 'opportunity' as const,
      id: opportunity.id,
      quoteItemNumber: opportunity.itemNumber,
      name: `${Number(opportunity.oppNumber)} ${opportunity.jobName}`,
      record: opportunity,
    })),
    ...contracts.map(contract => ({
      kind: isQuotation(contract) ? ('quotation' as const) : ('contract' as const),
      id: contract.projectId,
      quoteItemNumber: contract.quoteNumber,
      name: `${contract.contractNumber} ${contract.siteReference}`.trim(),
      record: contract,
    })),
  ];
}

function listOf(id: number, { taskLists }: Books): TaskList {
  const list = taskLists.find(known => known.id === id);
  if (!list) throw new Refusal(`Task List ${id} does not exist`);
  return list;
}

/** Changes an item, or adds a new one after its siblings. */
function save({ treeLevel: _, ...sent }: SentTask, list: TaskList): Task {
  const { tasks } = list;
  const former = sent.id === null ? undefined : current(sent, tasks);
  if (!tasks.some(({ id }) => id === sent.prevLevel))
    throw new Refusal(`The section of ${sent.itemRef} no longer exists`);
  const siblings = tasks.filter(({ prevLevel, id }) => prevLevel === sent.prevLevel && id);
  const task: Task = {
    ...(former ?? blankTask()),
    ...sent,
    id: former?.id ?? ++list.lastTaskId,
    rowVersion: (former?.rowVersion ?? 0) + 1,
    itemNumber: former?.itemNumber ?? tasks.length,
    textFileNo: sent.textFileNo ?? (sent.multilineText ? 7000 + tasks.length : null),
    title: sent.title ?? '',
    multilineText: (sent.multilineText || sent.title) ?? '',
    assignedTo: sent.assignedTo ?? '',
    orderBy: former?.orderBy ?? Math.max(0, ...siblings.map(({ orderBy }) => orderBy)) + 1,
    startDate: officeTime(sent.startDate),
    endDate: officeTime(sent.endDate),
    completeDate: officeTime(sent.completeDate),
  };
  if (former) Object.assign(former, task);
  else tasks.push(task);
  if (task.compNew === yes) repeat(task, list);
  return task;
}

function remove(sent: SentTask, list: TaskList): Task {
  const task = current(sent, list.tasks);
  const below = list.tasks.filter(({ id, prevLevel }) => id && prevLevel === task.id);
  if (below.some(({ compItem }) => compItem === no)) throw new Refusal(`${task.itemRef} is not empty`);
  list.tasks = list.tasks.filter(other => other !== task && !below.includes(other));
  return task;
}

function current({ id, rowVersion, itemRef }: SentTask, tasks: Task[]): Task {
  const task = tasks.find(known => known.id === id && known.id);
  if (!task) throw new Refusal(`Task ${itemRef} no longer exists`);
  if (task.compItem === yes) throw new Refusal(`Task ${itemRef} is part of a series`);
  if (task.rowVersion !== rowVersion) throw new Refusal(`Task ${itemRef} has been changed by another user`);
  return task;
}

/** Recreates the occurrences of a recurring task. */
export function repeat(task: Task, list: TaskList): void {
  const others = list.tasks.filter(({ prevLevel, compItem }) => prevLevel !== task.id || compItem === no);
  const occurrences = occurrencesOf(task).map((dates, i) => ({
    ...task,
    ...dates,
    id: ++list.lastTaskId,
    itemRef: `${task.itemRef}.${i + 1}`,
    prevLevel: task.id,
    compNew: no,
    compItem: yes,
    orderBy: i + 1,
    duration: task.recDuration,
  }));
  list.tasks = [...others, ...occurrences];
}

/** Each list has its own range of task ids, so that they are unique within a company. */
export function firstIdOf(listId: number): number {
  return (listId % 1000) * 10_000 + 1;
}
