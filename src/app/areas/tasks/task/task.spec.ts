import { a } from '../../../../testing/records';
import { withChanges } from '../../../infrastructure/utils/changes';
import { mergeDraft } from '../../../services/relay/edited-record';
import { Task, type TaskEntry, taskTable } from './task';
import { comparable } from './task-request';
import { TaskTree } from './task-tree';

const read = (entry: TaskEntry) => Task.fromServerResponse(entry);

it.each([
  [{ multilineText: ' Order steel \nfor plot 3' }, 'Order steel...'],
  [{ multilineText: ' Order steel ' }, 'Order steel'],
  [{ multilineText: '\nfor plot 3', title: 'Steel' }, 'Steel'],
  [{ multilineText: '  ', title: 'Steel', itemRef: '1.1' }, 'Steel'],
  [{ itemRef: '1.1' }, '1.1'],
])('displays %j as "%s"', (fields, text) => {
  expect(a(Task, fields).displayText).toBe(text);
});

it.each([
  [{}, '(none)'],
  [{ address1: ' ', addressTown: 'Leeds', addressPostCode: 'LS1 4AB' }, 'Leeds\nLS1 4AB'],
])('shows the address %j as %j', (address, shown) => {
  expect(a(Task, address).addressWithLineBreaks).toBe(shown);
});

it('distinguishes the root from an item that has not been sent yet', () => {
  expect([read({ id: 0 }), a(Task), read({ id: 0, prevLevel: 3 })].map(task => task.isTopLevel)).toEqual([
    true,
    false,
    false,
  ]);
});

it.each([
  [
    { completed: 2, compNew: 1, nestedSection: 0 },
    { completed: false, compNew: true, nestedSection: false },
  ],
  [
    { id: 7, orderBy: 3, uuid: 'theirs' },
    { serverId: 7, sortOrder: 3, uuid: expect.stringMatching(/^.{36}$/) as string },
  ],
  [{ multilineText: 'a\r\nb\rc\nd' }, { multilineText: 'a\nb\nc\nd' }],
  [
    { multilineText: 'ORDER STEEL', title: 'Order steel' },
    { multilineText: null, title: 'Order steel' },
  ],
  [
    { startDate: '1900-01-01', endDate: '1899-12-30', completeDate: '1900-01-02' },
    { startDate: null, endDate: null, completeDate: '1900-01-02' },
  ],
  [
    { vivovOvevavItemNum: 9, vivovOvevavItemRef: ' ', vivovOvevavVariationNumber: 0 },
    { vivovOvevavItemNum: null, vivovOvevavItemRef: null, vivovOvevavVariationNumber: null },
  ],
  [
    { vivovOvevavItemNum: 9, vivovOvevavItemRef: 'A', vivovOvevavVariationNumber: 0 },
    { vivovOvevavItemNum: 9, vivovOvevavItemRef: 'A', vivovOvevavVariationNumber: 0 },
  ],
])('reads %j, and stores it without loss', (entry, fields) => {
  const task = read(entry);
  expect(task).toMatchObject(fields);
  expect(taskTable.read(taskTable.write(task))).toEqual(task);
});

describe('the tree', () => {
  const item = (id: number, prevLevel: number, orderBy = id) =>
    Object.assign(read({ id, prevLevel, orderBy }), { uuid: `${id}` });
  const told = (tree: TaskTree, ...open: string[]) =>
    tree.rows(new Set(open)).map(({ task, level, isOpen }) => `${task.uuid}@${level}${isOpen ? ' open' : ''}`);

  it('lists the expanded items, with siblings in their order', () => {
    const tree = new TaskTree([item(1, 0, 9), item(2, 0), item(3, 1, 2), item(4, 1, 1), item(5, 4), item(0, 0)]);
    expect(tree.root!.uuid).toBe('0');
    expect(told(tree)).toEqual(['2@1', '1@1']);
    expect(told(tree, '1', '4', '2')).toEqual(['2@1', '1@1 open', '4@2 open', '5@3', '3@2']);
    expect(told(tree, '4')).toEqual(['2@1', '1@1']);
  });

  it('works without a root, and finds the items that are not connected to it', () => {
    const tree = new TaskTree([item(1, 0), item(2, 7), item(3, 4), item(4, 3), item(5, 5), item(1, 1)]);
    expect(tree.root).toBeUndefined();
    expect(told(tree, '1')).toEqual(['1@1']);
    expect(tree.astray.map(({ uuid }) => uuid)).toEqual(['1', '2', '3', '4', '5']);
  });
});

it.each<[string, Partial<Task>, Partial<Task>]>([
  [
    'both have ticked it',
    { completed: true, completeDate: '2026-07-03T09:00:00.820Z' },
    { completed: true, completeDate: '2026-07-03T08:30:00' },
  ],
  [
    'a colleague has moved its start, and the user its end',
    { endDate: '2026-07-07T23:00:00.000Z', duration: 7 },
    { startDate: '2026-07-02T00:00:00', duration: 1 },
  ],
  [
    'a colleague has moved its start, and the user has picked the old one again',
    { startDate: '2026-06-30T23:00:00.000Z' },
    { startDate: '2026-07-02T00:00:00', duration: 1 },
  ],
  [
    'a colleague has given it a text, and the user has typed one and deleted it again',
    { multilineText: '' },
    { multilineText: 'For plot 3' },
  ],
])('can be saved in its latest version if %s', (_, mine, theirs) => {
  const days = { startDate: '2026-07-01T00:00:00', endDate: '2026-07-03T00:00:00', duration: 2 };
  const old = a(Task, { rowVersion: 1, title: 'Steel', ...days });
  const latest = withChanges(old, { rowVersion: 2, ...theirs });
  const { rowVersion, startDate } = mergeDraft(withChanges(old, mine), old, latest, comparable);
  expect([rowVersion, startDate]).toEqual([2, latest.startDate]);
});
