import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { Contract, contractTable } from '../../../services/reference/contract';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { MarloTasksService } from '../../../services/task-lists/marlo-tasks.service';
import { Task } from '../task/task';
import { OpenTaskList } from './open-task-list';

const answer = vi.fn();
const show = vi.fn();
let database: MarloDatabaseService;
let companies: MarloCompanyService;

beforeEach(async () => {
  answer.mockReset().mockReturnValue({ statusCode: 0 });
  show.mockReset();
  TestBed.configureTestingModule({
    providers: [
      OpenTaskList,
      provideMemoryDatabase(),
      provideReplies(answer),
      provideToasts({ error: vi.fn() }),
      { provide: MarloPlainToastService, useValue: { show } },
      { provide: NavController, useValue: {} },
    ],
  });
  database = await openAppDatabase();
  companies = await openCompanies();
});

async function openList(taskItemNumber: number | null = 80): Promise<OpenTaskList> {
  const { uuid: companyUuid } = companies.currentCompany()!;
  const parentDocument = a(Contract, {
    companyUuid,
    contractNumber: '7',
    projectId: 70,
    quoteNumber: 700,
    taskItemNumber,
  });
  await database.executeTogether(contractTable.replace([parentDocument]));
  const documentType = TaskDocumentType.contract;
  TestBed.inject(MarloTasksService).taskList.set({ documentType, documentName: '7', parentDocument });
  return TestBed.inject(OpenTaskList);
}

const reply = (...tasks: object[]) => ({
  statusCode: 0,
  tasks: [{ id: 0, prevLevel: 0 }, ...tasks.map(task => ({ itemNumber: 1, ...task }))],
});
const ids = async () => {
  const rows = await database.executeSQL('SELECT * FROM Tasks ORDER BY relatedDocServerId, relatedDocType, serverId');
  return rows.map(row => `${row['relatedDocServerId']}/${row['relatedDocType']}/${row['serverId']}`).join(' ');
};

it('replaces only the rows of its own list, and stores one refresh date', async () => {
  const list = await openList();
  const { uuid } = companies.currentCompany()!;
  const rows = [`('a', '${uuid}', 80, 2, 5)`, `('b', '${uuid}', 81, 1, 5)`, `('c', 'other', 80, 1, 5)`];
  await database.executeSQL(
    `INSERT INTO Tasks (uuid, companyUuid, relatedDocServerId, relatedDocType, serverId) VALUES ${rows.join()}`,
  );
  for (const tasks of [
    [{ id: 1 }, { id: 2 }],
    [{ id: 2 }, { id: 3 }],
  ]) {
    answer.mockReturnValueOnce(reply(...tasks));
    await list.refresh();
  }
  expect(await ids()).toBe('80/1/0 80/1/2 80/1/3 80/1/5 80/2/5 81/1/5');
  expect(await database.executeSQL('SELECT id, documentId, documentType FROM TaskRefreshDates')).toEqual([
    { id: 1, documentId: 80, documentType: 1 },
  ]);
});

it('shows and stores a saved task even if the list cannot be reloaded', async () => {
  const list = await openList();
  answer.mockReturnValueOnce(reply({ id: 4, rowVersion: 2, title: 'Dig', itemRef: '1' }));
  await list.refresh();
  const task = list.tree()!.tasks.find(({ serverId }) => serverId === 4)!;

  answer.mockReturnValueOnce({ statusCode: 0, taskId: 5, taskRowVersion: 1 });
  await list.sendChangeToBrimley(a(Task, { title: 'Fill' }));
  const added = list.tree()!.tasks.find(({ serverId }) => serverId === 5)!;
  answer.mockReturnValueOnce(reply({ id: 5 })).mockReturnValueOnce({ statusCode: 0, taskId: 5, taskRowVersion: 2 });
  await list.sendChangeToBrimley(withChanges(added, { title: 'Fill up' }));
  answer.mockReturnValueOnce({ statusCode: 0, taskId: 4, taskRowVersion: 3 });
  await list.sendChangeToBrimley(withChanges(task, { title: 'Dig deeper' }));
  answer.mockReturnValueOnce({ statusCode: 0, taskId: 6, taskRowVersion: 2 });
  await list.sendChangeToBrimley(a(Task, { serverId: 6, itemNumber: 1, title: 'Level' })); // its first reply was lost
  expect(answer).toHaveBeenLastCalledWith(
    Endpoint.tasksPerformAction,
    expect.objectContaining({ companyId: 1, actionType: 2, taskType: 3, oppQuoteNum: 70 }),
  );
  answer.mockReturnValueOnce({ statusCode: 1, statusMessage: 'Comments=Closed' });
  await list.refresh();
  expect(show).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({}),
    expect.objectContaining({ duration: 5000 }),
  );
  expect(
    list
      .tree()!
      .rows(new Set())
      .map(row => row.task),
  ).toMatchObject([
    { serverId: 4, title: 'Dig deeper', rowVersion: 3 },
    { serverId: 5, title: 'Fill up', rowVersion: 2 },
    { serverId: 6, title: 'Level', rowVersion: 2 },
  ]);
});

it('lists a new task once if a download contains it before the reply to saving it arrives', async () => {
  const list = await openList();
  answer.mockReturnValueOnce(reply());
  await list.refresh();
  answer.mockImplementationOnce(async () => {
    answer.mockReturnValueOnce(reply({ id: 5, title: 'Fill' }));
    await list.refresh();
    return { statusCode: 0, taskId: 5, taskRowVersion: 1 };
  });
  await list.sendChangeToBrimley(a(Task, { title: 'Fill' }));
  expect(list.tree()!.tasks).toHaveLength(2);
  expect(await ids()).toBe('80/1/0 80/1/5');
});

it('keeps working in the company that it was opened in', async () => {
  const list = await openList();
  answer.mockReturnValueOnce(reply({ id: 4, title: 'Dig' }));
  await list.refresh();
  companies.setCurrentCompanyById(2);
  answer.mockReturnValueOnce({ statusCode: 0, taskId: 5, taskRowVersion: 1 });
  await list.sendChangeToBrimley(a(Task, { title: 'Fill' }));
  expect(answer.mock.lastCall![1]).toMatchObject({ companyId: 1 });
  answer.mockClear();
  await list.refresh();
  expect(answer).not.toHaveBeenCalled();
  expect(list.tree()!.tasks.map(({ title }) => title)).toEqual([null, 'Dig', 'Fill']);
});

it('says nothing if the back office suggests no reference for a new task', async () => {
  const list = await openList();
  answer.mockReturnValueOnce(reply()).mockReturnValueOnce({ statusCode: 0, nextItemRef: '' });
  await list.refresh();
  expect(await list.getNextItemRef(a(Task))).toBe('');
  expect(show).not.toHaveBeenCalled();
});

it('deletes a task with everything below it', async () => {
  const list = await openList();
  answer.mockReturnValueOnce(reply({ id: 1 }, { id: 2, prevLevel: 1 }, { id: 3, prevLevel: 2 }, { id: 4 }));
  await list.refresh();
  await list.deleteTask(list.tree()!.tasks.find(({ serverId }) => serverId === 1)!);
  expect(await ids()).toBe('80/1/0 80/1/4');
});

describe('a new list', () => {
  const stored = async () => (await database.executeSQL('SELECT taskItemNumber FROM Contract'))[0]!['taskItemNumber'];
  const reopened = () => TestBed.runInInjectionContext(() => new OpenTaskList());

  it('is created only once, and shown by pages that were opened before the reply', async () => {
    const list = await openList(null);
    const { promise, resolve } = Promise.withResolvers();
    answer.mockReturnValueOnce(promise);
    const [later, last] = [reopened(), reopened()];
    const work = [list.createTaskList(), later.createTaskList(), last.findTaskList()];
    await vi.waitFor(() => expect(answer).toHaveBeenCalled());
    resolve({ statusCode: 0, taskListItemNum: 90 });
    await Promise.all(work);
    expect(answer).toHaveBeenCalledOnce();
    expect(answer.mock.lastCall![1]).toMatchObject({ companyId: 1, quoteItemNumber: 700, docType: 7 });
    expect([list, later, last].map(opened => opened.taskListId())).toEqual([90, 90, 90]);

    const afterwards = reopened();
    await afterwards.findTaskList();
    expect([afterwards.taskListId(), await stored()]).toEqual([90, 90]);
  });

  it('counts as not created if the reply has no number', async () => {
    const list = await openList(null);
    answer.mockReturnValue({ statusCode: 0, contracts: [] });
    await expect(list.createTaskList()).rejects.toThrow('failed to create');
  });

  it('keeps its number when an older list of contracts arrives', async () => {
    const list = await openList(null);
    const contracts = (taskItemNumber: number | null) => ({
      statusCode: 0,
      contracts: [{ contractNumber: '7', projectId: 70, taskItemNumber }],
    });
    const { promise, resolve } = Promise.withResolvers();
    answer.mockReturnValueOnce(promise).mockReturnValueOnce({ statusCode: 0, taskListItemNum: 90 });
    const download = TestBed.inject(MarloContractsPickListService).getFromServer();
    await vi.waitFor(() => expect(answer).toHaveBeenCalled());
    await list.createTaskList();
    answer.mockImplementationOnce(async () => {
      expect(await stored()).toBe(90);
      return contracts(90);
    });
    resolve(contracts(null));
    await download;
    expect(await stored()).toBe(90);
  });
});
