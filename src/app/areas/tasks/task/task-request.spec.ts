import { a } from '../../../../testing/records';
import { withChanges } from '../../../infrastructure/utils/changes';
import { Task } from './task';
import { toDTO } from './task-request';

const blank = {
  ...{ id: null, rowVersion: null, itemRef: '', multilineText: null, assignedTo: null, completePercent: 0 },
  ...{ startDate: null, endDate: null, completed: 2, completeDate: null, itemNumber: null, prevLevel: 0 },
  ...{ nestedSection: 2, compNew: 2, duration: 0, startOffset: 0, dateMode: 0, addToDiary: 2, autoAssign: 2 },
  ...{ title: null, orderBy: 0, textFileNo: null, endOffset: 0, compItem: 2, recDuration: 0, recPattern: 0 },
  ...{ recRepeat: 0, recWeekdays: 2, recMonday: 2, recTuesday: 2, recWednesday: 2, recThursday: 2, recFriday: 2 },
  ...{ recSaturday: 2, recSunday: 2, recMonthMode: 0, recDayOfMonth: 0, recMonthWeekNo: 0, recMonthWeekDay: 0 },
  ...{ recYearMode: 0, recMonthOfYear: 0, quoteNo: 80, treeLevel: 2 },
  ...{ vivovOvevavItemNum: 0, vivovOvevavItemRef: '', vivovOvevavVariationNumber: 0 },
};
const known = {
  ...blank,
  ...{ id: 7, rowVersion: 3, itemRef: '1.2', title: 'Steel', assignedTo: '', orderBy: 4, completed: 1 },
};
const read = (multilineText: string) => Task.fromServerResponse({ ...known, multilineText });

it.each([
  ['a new task', a(Task, { itemRef: '1.2', prevLevel: 5 }), { ...blank, itemRef: '1.2', prevLevel: 5 }],
  ['a task without a text', read('STEEL'), known],
  ['a deleted text', withChanges(read('For plot 3'), { multilineText: '' }), { ...known, multilineText: '' }],
])('sends %s as the back office expects it', (_, task, expected) => {
  expect(toDTO(task, 80, 2)).toEqual(expected);
});
