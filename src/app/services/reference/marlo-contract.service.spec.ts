import { TestBed } from '@angular/core/testing';
import { a } from '../../../testing/records';
import { openAppDatabase } from '../../../testing/app-database';
import { withVariations } from '../../../testing/contracts';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import {
  Contract,
  contractTable,
  ContractVariation,
  ContractVariationItemReference,
  contractVariationItemReferenceTable,
  contractVariationTable,
} from './contract';
import { MarloContractService } from './marlo-contract.service';

let companies: MarloCompanyService;
let contracts: MarloContractService;

const aContract = (values: Partial<Contract>) => Object.assign(new Contract(), { companyUuid: 'a' }, values);
const getOneByNumber = (contractNumber: string) =>
  contracts.getOneByNumberAndType({ contractNumber, contractType: null });

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  const database = await openAppDatabase();
  companies = TestBed.inject(MarloCompanyService);
  contracts = TestBed.inject(MarloContractService);
  await companies.saveAll([a(Company, { uuid: 'a', id: 1, useMinorWorks: true }), a(Company, { uuid: 'b', id: 2 })]);
  companies.setCurrentCompanyById(1);
  await database.executeTogether([
    ...contractTable.replace([
      aContract({ uuid: 'bridge', contractType: 1, contractNumber: '1234' }),
      aContract({ uuid: 'garage', contractType: 3, contractNumber: '1234' }),
      aContract({ uuid: 'school', contractType: 1, contractNumber: '7', projectStatus: 2, startDate: '1899-12-30' }),
      aContract({ uuid: 'shop', contractType: 1, contractNumber: '1234', companyUuid: 'b' }),
    ]),
    ...contractVariationTable.replace([
      a(ContractVariation, { uuid: 'bridge 0', contractUuid: 'bridge', number: 0, status: 1 }),
      a(ContractVariation, { uuid: 'bridge 1', contractUuid: 'bridge', number: 1, status: 2 }),
      a(ContractVariation, { uuid: 'garage 0', contractUuid: 'garage', number: 0, status: 1 }),
    ]),
    ...contractVariationItemReferenceTable.replace([
      a(ContractVariationItemReference, { contractVariationUuid: 'bridge 0', itemReference: 'STEEL' }),
      a(ContractVariationItemReference, { contractVariationUuid: 'bridge 1', itemReference: 'PAINT' }),
      a(ContractVariationItemReference, { contractVariationUuid: 'garage 0', itemReference: 'DOOR' }),
      a(ContractVariationItemReference, { contractVariationUuid: 'bridge 0', itemReference: 'BOLTS' }),
    ]),
  ]);
});

/** As "Q1234(0: STEEL BOLTS)". */
async function told(contract: Contract | null): Promise<string> {
  const [{ displayText, variations }] = (await withVariations([contract!])) as [Contract];
  const items = ({ itemReferences }: ContractVariation) => itemReferences.map(item => item.itemReference).join(' ');
  return `${displayText}(${variations.map(variation => `${variation.number}: ${items(variation)}`).join(', ')})`;
}

it('lists the contracts or quotations of the current company, with the names that it uses', async () => {
  const lists = async () => [
    await Promise.all((await contracts.getAll()).map(told)),
    await Promise.all((await contracts.getAll({ quoteMode: true })).map(told)),
  ];
  expect(await lists()).toEqual([['Q1234(0: STEEL BOLTS, 1: PAINT)', 'M1234(0: DOOR)'], ['Q7()']]);
  companies.setCurrentCompanyById(2);
  expect(await lists()).toEqual([['1234()'], []]);
  companies.clear();
  await expect(contracts.getAll()).rejects.toThrow('No Current Company selected!');
  await expect(getOneByNumber('7')).rejects.toThrow('No Current Company selected!');
});

it('finds a contract by its key in any company, and by its number in the current one', async () => {
  expect(await told(await contracts.getOne('shop'))).toBe('Q1234()');
  expect(await contracts.getOne('barn')).toBeNull();
  expect(await getOneByNumber('7')).toMatchObject({ uuid: 'school', startDate: null });
  await contracts.saveOne(aContract({ uuid: 'won', contractType: 1, contractNumber: '7' }));
  expect(await getOneByNumber('7')).toMatchObject({ uuid: 'won' }); // not the quotation
  companies.setCurrentCompanyById(2);
  expect(await getOneByNumber('7')).toBeNull();
});

it('returns only open variations if tasks can be linked to them, unless all are requested', async () => {
  companies.setInstanceVersion('27.1.35');
  const includeAllVariationStatuses = true;
  expect(await contracts.getVariationsForContract('bridge')).toMatchObject([{ number: 0 }]);
  expect(await contracts.getVariationsForContract('bridge', { includeAllVariationStatuses })).toHaveLength(2);
  expect(await contracts.getVariationByNumber(1, 'bridge')).toBeNull();
  const items = [{ itemReference: 'STEEL' }, { itemReference: 'BOLTS' }];
  expect(await contracts.getVariationByNumber(0, 'bridge')).toMatchObject({ uuid: 'bridge 0', itemReferences: items });
});

it('updates a contract in place, with exactly the given variations under their old keys', async () => {
  const [stored] = (await withVariations([(await contracts.getOne('bridge'))!])) as [Contract];
  const [frame, paint] = stored.variations;
  await contracts.saveOne({
    ...stored,
    taskItemNumber: 5,
    variations: [
      {
        ...frame!,
        uuid: 'another',
        title: 'Frame',
        itemReferences: [a(ContractVariationItemReference, { itemReference: 'BOLTS' })],
      },
      a(ContractVariation, { number: 2 }),
    ],
  });
  const [saved] = await contracts.getAll();
  expect(saved).toMatchObject({ uuid: 'bridge', taskItemNumber: 5 });
  expect(await told(saved!)).toBe('Q1234(0: BOLTS, 2: )');
  expect(saved!.variations[0]).toMatchObject({
    uuid: frame!.uuid,
    title: 'Frame',
    itemReferences: [{ uuid: frame!.itemReferences[1]!.uuid }],
  });
  expect(await contracts.getItemReferencesForVariations([paint!.uuid])).toEqual([]);
  await contracts.saveOne({ ...saved!, variations: [] });
  expect(await told(await contracts.getOne('bridge'))).toBe('Q1234()');

  await contracts.saveOne(a(Contract, { uuid: 'barn', contractNumber: '9', variations: [frame!] }));
  expect(await told(await contracts.getOne('barn'))).toBe('9(0: STEEL BOLTS)');
});
