import { TestBed } from '@angular/core/testing';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideReplies } from '../../../testing/relay-replies';
import { provideToasts } from '../../../testing/toasts';
import { ReportedError } from '../../infrastructure/utils/errors';
import { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { Contract, type ContractEntry, type ContractVariation } from './contract';
import { MarloContractRefreshService } from './marlo-contract-refresh.service';
import { MarloContractService } from './marlo-contract.service';
import { MarloContractsPickListService } from './marlo-contracts-pick-list.service';
import { MarloItemRefsPickListService } from './marlo-item-refs-pick-list.service';
import { MarloVariationsPickListService } from './marlo-variations-pick-list.service';
import type { PickListRefreshPackage } from './pick-list-refresh-package';

const answer = vi.fn();
const error = vi.fn();
let companies: MarloCompanyService;
let contracts: MarloContractService;
let variations: MarloVariationsPickListService;
let items: MarloItemRefsPickListService;
let bridge: Contract;

const reply = (...entries: ContractEntry[]) => ({ DispatchCode: 0, statusCode: 0, contracts: entries });
const shown = ({ options }: PickListRefreshPackage) =>
  options.map(({ value, description, detail }) => [value, description, detail].filter(part => part !== undefined));
const itemsOf = async ({ uuid }: ContractVariation) =>
  items
    .buildPickListItems(await contracts.getItemReferencesForVariations([uuid]))
    .map(({ value, description }) => [value, description]);
const toasts = () => error.mock.calls.map(([title]) => String(title));

const bridgeEntry: ContractEntry = {
  contractNumber: '12',
  contractType: 1,
  siteReference: 'S01',
  accountReference: 'C001',
  clientName: ' ',
  projectStartDate: '1900-01-01',
  projectEndDate: '2027-03-31',
  variations: [
    { number: 0, title: 'Main works', itemReferences: [{ itemReference: 'STEEL', description: 'Beams' }] },
    {
      ...{ number: 3, title: 'Extra work' },
      itemReferences: [
        { itemReference: '', description: 'Sundries' },
        { itemReference: 'RAMP', description: 'Ramp' },
      ],
    },
  ],
};

beforeEach(async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  answer.mockReset();
  error.mockReset();
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), provideReplies(answer), provideToasts({ error })],
  });
  await openAppDatabase();
  companies = TestBed.inject(MarloCompanyService);
  await companies.saveAll([Object.assign(new Company(), { id: 1, useMinorWorks: true })]);
  companies.setCurrentCompanyById(1);
  contracts = TestBed.inject(MarloContractService);
  variations = TestBed.inject(MarloVariationsPickListService);
  items = TestBed.inject(MarloItemRefsPickListService);
  const { uuid } = companies.currentCompany()!;
  bridge = Contract.fromServerResponse(bridgeEntry, uuid, '2026-01-01T00:00:00.000Z');
  await contracts.saveOne(bridge);
});

it('offers contracts and quotations, and finds the one of a task list', async () => {
  const list = TestBed.inject(MarloContractsPickListService);
  const stored = await list.refreshPickList(true);
  expect(shown(stored)).toEqual([[bridge.uuid, 'Q12', 'S01 | C001']]);
  expect(stored.rawCollection[0]!.variations).toEqual([]);
  const barn = { contractNumber: '7', contractType: 3, projectStatus: 2, taskItemNumber: 40 } as const;
  answer.mockReturnValueOnce(reply(barn));
  const quotes = await list.refreshQuotesPickList(false);
  expect(shown(quotes)).toEqual([[expect.any(String), 'M7', '']]);
  expect(quotes.refreshDate).toBe(companies.currentCompany()!.quotesRefreshed);
  expect((await list.refreshPickList(true)).refreshDate).toBeNull();
  expect(answer).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ companyId: 1, quoteMode: true }));
  const skipServerCall = true;
  expect(await list.getOneByTaskListId(40, skipServerCall)).toMatchObject({ contractNumber: '7' });
  expect(await list.getOneByTaskListId(41, skipServerCall)).toBeNull();
});

it('offers the variations of a contract and the items of a variation that have a reference', async () => {
  const stored = await variations.refreshPickList(bridge.uuid, true);
  expect(shown(stored)).toEqual([
    [0, 'Main works'],
    [3, '3 - Extra work'],
  ]);
  expect(stored.refreshDate).toBe('2026-01-01T00:00:00.000Z');
  const [main, extra] = stored.rawCollection;
  expect(await itemsOf(main!)).toEqual([['STEEL', 'STEEL - Beams']]);
  expect(await itemsOf(extra!)).toEqual([['RAMP', 'RAMP - Ramp']]);
  expect(await variations.refreshPickList('', false)).toMatchObject({ options: [], refreshDate: null });
  expect(answer).not.toHaveBeenCalled();
});

it('downloads a contract for its variations and items, and changes nothing else of it', async () => {
  const other: ContractEntry = { ...bridgeEntry, contractType: 3, variations: [{ number: 0, title: 'Garage' }] };
  const entry = { ...bridgeEntry, clientName: 'New', variations: [{ number: 3, title: 'Ramp' }] };
  answer.mockReturnValueOnce(reply(other, { ...other, contractType: 1, projectStatus: 2 }, entry));
  const refreshed = await variations.refreshPickList(bridge.uuid, false);
  expect(shown(refreshed)).toEqual([[3, '3 - Ramp']]);
  expect(refreshed.refreshDate! > '2026-01-01T00:00:00.000Z').toBe(true);
  expect(answer.mock.lastCall![1]).toMatchObject({ companyId: 1, contractNumber: '12', quoteMode: undefined });
  expect(await contracts.getOne(bridge.uuid)).toMatchObject({
    clientName: ' ',
    startDate: null,
    endDate: '2027-03-31',
  });

  answer.mockReturnValueOnce(reply(bridgeEntry));
  const [ramp] = refreshed.rawCollection;
  await TestBed.inject(MarloDatabaseService).executeSQL('UPDATE Contract SET projectStatus = 2');
  expect(await TestBed.inject(MarloContractRefreshService).refreshItems(bridge.uuid)).toBe(true);
  expect(await itemsOf(ramp!)).toEqual([['RAMP', 'RAMP - Ramp']]);
  expect(answer.mock.lastCall![1]).toMatchObject({ contractNumber: '12', quoteMode: true });
  await items.download(bridge.uuid); // for an order, so the quotation must have been won
  expect(answer.mock.lastCall![1]).toMatchObject({ contractNumber: '12', quoteMode: false });
});

it.each([
  ['has no such contract', reply(), ['Something went wrong getting Variations.'], []],
  [
    'only has one of another type with its number',
    reply({ ...bridgeEntry, contractType: 3, variations: [] }),
    ['Something went wrong getting Variations.'],
    [],
  ],
  [
    'only has a quotation with its number',
    reply({ ...bridgeEntry, projectStatus: 2, variations: [] }),
    ['Something went wrong getting Variations.'],
    [],
  ],
  [
    'refuses',
    { statusCode: 1 },
    ['Something went wrong getting Variations.'],
    ['Something went wrong getting Item References.'],
  ],
  [
    'sends an invalid reply',
    { statusCode: 0 },
    ['Something went wrong getting Variations.'],
    ['Something went wrong getting Item References.'],
  ],
])('if the back office %s, variations show an error and items stay', async (_, given, forVariations, forItems) => {
  answer.mockReturnValue(given);
  await expect(variations.refreshPickList(bridge.uuid, false)).rejects.toBeInstanceOf(ReportedError);
  expect(toasts()).toEqual(forVariations);
  error.mockReset();
  const [main] = (await variations.refreshPickList(bridge.uuid, true)).rawCollection;
  await items.download(bridge.uuid);
  expect(await itemsOf(main!)).toEqual([['STEEL', 'STEEL - Beams']]);
  expect(toasts()).toEqual(forItems);
});
