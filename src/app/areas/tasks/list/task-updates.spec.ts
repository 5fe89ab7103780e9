import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { Contract } from '../../../services/reference/contract';
import { Opportunity } from '../../../services/reference/opportunity';
import { EditedRecord } from '../../../services/relay/edited-record';
import type { TaskList } from '../../../services/task-lists/marlo-tasks.service';
import { Task } from '../task/task';
import { TaskTree } from '../task/task-tree';
import { type TaskPlace, TaskUpdates } from './task-updates';

const { edit, delete: remove } = DiaryEntryAction;
const refused = () => ({ DispatchCode: 0, statusCode: 1, statusMessage: 'Changed by another user' });
const having = (lists: object) => () => ({ DispatchCode: 0, statusCode: 0, ...lists });

let answer: () => unknown;
let lookUp: () => unknown;
const sent = vi.fn();
let updates: TaskUpdates;
let place: TaskPlace;

beforeEach(async () => {
  sent.mockReset();
  answer = refused;
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies((endpoint, body) => {
        if (endpoint !== Endpoint.tasksPerformAction && endpoint !== Endpoint.tasksCreateList) return lookUp();
        sent((body['task'] as object | undefined) ?? body);
        return answer();
      }),
    ],
  });
  await openAppDatabase();
  const company = (await openCompanies()).requireCurrentCompany();
  const parentDocument = a(Contract, { contractNumber: '7', projectId: 70, taskItemNumber: 80 });
  const taskList = { documentType: TaskDocumentType.contract, documentName: '7', parentDocument };
  place = { company, taskList, tree: new TaskTree([]) };
  updates = TestBed.inject(TaskUpdates);
});

const footings = a(Task, {
  itemRef: '1',
  title: 'Footings',
  startDate: '2026-06-30T23:00:00.000Z',
  recMonthMode: null,
});
const stored = { id: 5, rowVersion: 1, orderBy: 3, itemRef: '1', title: 'Footings', startDate: '2026-07-01T00:00:00' };

it('recognises a saved task even if it was rounded and trimmed, and a changed one by its new version', async () => {
  lookUp = having({
    tasks: [
      { ...stored, id: 4, startDate: '2026-08-03T00:00:00' }, // a colleague's
      { ...stored, completePercent: 12 },
    ],
  });
  const begun = withChanges(footings, { title: 'Footings ', completePercent: 12.5 });
  expect(await updates.perform(edit, begun, place)).toMatchObject({ serverId: 5, rowVersion: 1 });
  const known = withChanges(footings, { serverId: 5, rowVersion: 1 });
  const later = { ...place, tree: new TaskTree([known]) };
  await expect(updates.perform(edit, footings, later)).rejects.toThrow('Changed by another user');
  await expect(updates.perform(edit, known, later)).rejects.toThrow('Changed by another user');
  await expect(updates.perform(remove, known, later)).rejects.toThrow('Changed by another user');
  lookUp = having({ tasks: [{ ...stored, rowVersion: 2, completePercent: 12 }] });
  const begunLater = withChanges(known, { title: 'Footings ', completePercent: 12.5 });
  expect(await updates.perform(edit, begunLater, later)).toMatchObject({ rowVersion: 2 });
  const done = withChanges(known, { completePercent: 100 }); // a colleague has entered 12 %
  await expect(updates.perform(edit, done, later)).rejects.toThrow('Changed by another user');
  await updates.perform(remove, a(Task, { serverId: 6 }), place);
});

it('looks a task up if the reply does not confirm that it was saved', async () => {
  answer = having({});
  lookUp = having({ tasks: [] });
  await expect(updates.perform(edit, footings, place)).rejects.toThrow("didn't confirm");
  lookUp = having({ tasks: [stored] });
  expect(await updates.perform(edit, footings, place)).toMatchObject({ serverId: 5, rowVersion: 1 });
});

it.each([
  ['a new task', footings],
  ['the first text of a task', withChanges(footings, { serverId: 5, rowVersion: 1, itemNumber: 50 })],
])('sends the numbers of %s, even if the list has not been downloaded since', async (_, task) => {
  answer = having({ taskId: 5, taskRowVersion: 2 });
  const saved = await updates.perform(edit, withChanges(task, { multilineText: 'North side' }), place);
  lookUp = having({ tasks: [{ ...stored, rowVersion: 3, itemNumber: 50, textFileNo: 9 }] });
  await updates.perform(edit, saved, place);
  expect(sent).toHaveBeenLastCalledWith(
    expect.objectContaining({ id: 5, rowVersion: 2, orderBy: 3, itemNumber: 50, textFileNo: 9 }),
  );
});

it('updates a new task whose reply was lost, instead of creating another one', async () => {
  const record = new EditedRecord<Task>('rowVersion');
  answer = lookUp = () => Promise.reject(new Error('The connection broke'));
  await expect(updates.perform(edit, footings, place, record)).rejects.toThrow('You can try again');
  lookUp = having({ tasks: [{ ...stored, completePercent: 40 }] }); // a colleague has changed it
  answer = having({ taskId: 5, taskRowVersion: 2 });
  const changed = { title: 'Footings, north side' };
  const saved = await updates.perform(edit, withChanges(footings, changed), place, record);
  expect(saved).toMatchObject({ ...changed, uuid: footings.uuid, rowVersion: 2, completePercent: 40 });
  expect(sent).toHaveBeenLastCalledWith(
    expect.objectContaining({ ...changed, id: 5, rowVersion: 1, orderBy: 3, completePercent: 40 }),
  );
});

it.each<[string, Partial<TaskList>, object]>([
  ['a contract', {}, { contracts: [{ contractNumber: '7', projectId: 70, taskItemNumber: 90 }] }],
  [
    'an opportunity',
    { documentType: TaskDocumentType.opportunity, parentDocument: a(Opportunity, { id: 3 }) },
    { opportunities: [{ id: 3, taskItemNumber: 90 }] },
  ],
])('returns the list that %s has been given in the meantime', async (_, document, found) => {
  lookUp = having(found);
  const taskList = { ...place.taskList, ...document } as TaskList;
  expect(await updates.createTaskList({ ...place, taskList })).toBe(90);
});
