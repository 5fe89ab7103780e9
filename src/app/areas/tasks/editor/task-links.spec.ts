import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { Contract, ContractVariation, ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import type { OpenTaskList } from '../list/open-task-list';
import { Task } from '../task/task';
import { TaskLinks } from './task-links';

const answer = vi.fn();
const error = vi.fn();
const variation = (number: number, items: Record<string, number>) =>
  a(ContractVariation, {
    number,
    itemReferences: Object.entries(items).map(([itemReference, vivovOvevavItemNum]) =>
      a(ContractVariationItemReference, { itemReference, vivovOvevavItemNum }),
    ),
  });
let links: TaskLinks;

beforeEach(async () => {
  answer.mockReset().mockReturnValue({ statusCode: 1 });
  error.mockReset();
  vi.spyOn(console, 'warn').mockReturnValue();
  TestBed.configureTestingModule({
    providers: [TaskLinks, provideMemoryDatabase(), provideReplies(answer), provideToasts({ error })],
  });
  await openAppDatabase();
  await openCompanies();
  const variations = [variation(0, { STEEL: 1, PAINT: 2, '': 3 }), variation(1, { STEEL: 8 }), variation(2, {})];
  const contract = a(Contract, { contractNumber: '7', variations });
  await TestBed.inject(MarloContractService).saveOne(contract);
  links = TestBed.inject(TaskLinks);
  const list = { document: () => contract, documentType: () => TaskDocumentType.contract };
  await links.load(0, list as unknown as OpenTaskList);
});

it('offers the stored items that have a reference, and shows no error if the download fails', () => {
  expect(links.variationOptions.options()!.map(({ value }) => value)).toEqual([0, 1, 2]);
  expect(links.itemOptions.options()!.map(({ value }) => value)).toEqual(['STEEL', 'PAINT']);
  expect([answer.mock.calls.length, error.mock.calls.length]).toEqual([1, 0]);
});

it.each([
  ['the item with the same reference', 'STEEL', 1, [1, 'STEEL', 8]],
  ['no item if none has the same reference', 'PAINT', 1, [1, '', 0]],
  ['the old item if the new ones cannot be loaded', 'PAINT', 2, [0, 'PAINT', 2]],
])('after a change of variation, links a task to %s', async (_, itemReference, chosen, link) => {
  const task = links.withItem(a(Task), itemReference);
  const { vivovOvevavVariationNumber, vivovOvevavItemRef, vivovOvevavItemNum } = await links.withVariation(
    task,
    chosen,
  );
  expect([vivovOvevavVariationNumber, vivovOvevavItemRef, vivovOvevavItemNum]).toEqual(link);
  expect(error).toHaveBeenCalledTimes(chosen === 2 ? 1 : 0);
});

it('offers the items of a variation that the user chooses while a download is being stored', async () => {
  let choice!: Promise<Task>;
  vi.spyOn(TestBed.inject(MarloContractService), 'saveVariations').mockImplementationOnce(() => {
    choice = links.withVariation(a(Task), 1);
    return Promise.resolve();
  });
  answer.mockReturnValueOnce({ statusCode: 0, contracts: [{ contractNumber: '7' }] });
  await links.itemOptions.refresh!();
  expect(links.withItem(await choice, 'STEEL').vivovOvevavItemNum).toBe(8);
});

it('links a task to the new number of an item if the user has refreshed the variations', async () => {
  const itemReferences = [{ itemReference: 'STEEL', vivovOvevavItemNum: 5 }];
  const contracts = [{ contractNumber: '7', variations: [{ number: 0, itemReferences }] }];
  answer.mockReturnValueOnce({ statusCode: 0, contracts });
  await links.variationOptions.refresh!();
  expect(links.withItem(a(Task), 'STEEL').vivovOvevavItemNum).toBe(5);
});

it('keeps the link of a task if the chosen item has been deleted while the list was open', async () => {
  const task = links.withItem(a(Task), 'STEEL');
  const variations = [{ number: 0, itemReferences: [{ itemReference: 'STEEL', vivovOvevavItemNum: 1 }] }];
  answer.mockReturnValueOnce({ statusCode: 0, contracts: [{ contractNumber: '7', variations }] });
  await links.itemOptions.refresh!();
  expect(links.withItem(task, 'PAINT')).toEqual(task);
});
