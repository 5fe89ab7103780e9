import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { a } from '../../../../testing/records';
import { provideToasts } from '../../../../testing/toasts';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { Contract } from '../../../services/reference/contract';
import { MarloContractsPickListService } from '../../../services/reference/marlo-contracts-pick-list.service';
import { Opportunity } from '../../../services/reference/opportunity';
import { MarloTasksService } from '../../../services/task-lists/marlo-tasks.service';
import { MarloOpportunitiesDataService } from '../../opportunities/opportunity/marlo-opportunities-data.service';
import { MarloTasksUtilsService } from './marlo-tasks-utils.service';

const error = vi.fn();
const goToTasksPage = vi.fn();
const during = vi.fn((_: string, work: () => unknown) => work());
const opportunity = a(Opportunity, { oppNumber: '812', taskItemNumber: 1 });
const quotation = a(Contract, { contractNumber: '1064', taskItemNumber: 2, projectStatus: 2 });
const contract = a(Contract, { contractNumber: '1042', taskItemNumber: 3, projectStatus: 4 });

/** The device has only the document of list 3; the back office has them all. */
const search =
  <T extends { taskItemNumber: number | null }>(...documents: T[]) =>
  (id: number, skipServerCall: boolean) => {
    if (id === 99 && !skipServerCall) throw new Error('No network');
    return Promise.resolve(
      documents.find(({ taskItemNumber }) => taskItemNumber === id && (id === 3 || !skipServerCall)) ?? null,
    );
  };

beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({
    providers: [
      provideToasts({ error }),
      { provide: MarloLoaderService, useValue: { during } },
      { provide: MarloTasksService, useValue: { goToTasksPage } },
      { provide: MarloOpportunitiesDataService, useValue: { getOneByTaskListId: search(opportunity) } },
      { provide: MarloContractsPickListService, useValue: { getOneByTaskListId: search(quotation, contract) } },
    ],
  });
});

it.each([
  [1, 'asks the back office for', { documentType: 2, documentName: '812', parentDocument: opportunity }],
  [2, 'asks the back office for', { documentType: 3, documentName: '1064', parentDocument: quotation }],
  [3, 'finds on the device', { documentType: 1, documentName: '1042', parentDocument: contract }],
])('opens list %d, whose document it %s', async (id, way, list) => {
  await TestBed.inject(MarloTasksUtilsService).openTaskListById(id, 7);
  expect(goToTasksPage).toHaveBeenCalledExactlyOnceWith({ ...list, taskToOpenId: 7 });
  expect(during).toHaveBeenCalledTimes(way.startsWith('asks') ? 1 : 0);
});

it.each([
  [0, 'Task List Not Found'],
  [4, 'Task List Not Found'],
  [99, 'Something Went Wrong'],
])('opens nothing for list %d, but says "%s"', async (id, told) => {
  await TestBed.inject(MarloTasksUtilsService).openTaskListById(id);
  expect(error).toHaveBeenCalledExactlyOnceWith(told, expect.anything());
  expect(goToTasksPage).not.toHaveBeenCalled();
});

it('opens nothing if the user has gone to another page meanwhile', async () => {
  during.mockImplementationOnce(async (_, work) => {
    await TestBed.inject(Router).navigateByUrl('/');
    return work();
  });
  await TestBed.inject(MarloTasksUtilsService).openTaskListById(1);
  expect([goToTasksPage.mock.calls, error.mock.calls]).toEqual([[], []]);
});
