import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { a } from '../../../../testing/records';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { Contract } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { DiaryEntry } from '../entry/diary-entry';
import { EntryChoices } from './entry-choices';

it.each([
  {
    name: 'downloads the contracts',
    reply: { statusCode: 0, contracts: [1, 2].map(contractNumber => ({ contractNumber })) },
    offered: ['1', '2'],
  },
  { name: 'offers the stored one if that fails', reply: { statusCode: 1 }, offered: ['1'] },
])('after a clean-up that kept the contract of an unsent order, $name', async ({ reply, offered }) => {
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), provideReplies(() => reply), provideToasts({ error: vi.fn() }), EntryChoices],
  });
  await openAppDatabase();
  await openCompanies({ contractsRefreshed: null });
  await TestBed.inject(MarloContractService).saveOne(a(Contract, { contractNumber: '1' }));
  const choices = TestBed.inject(EntryChoices);
  await choices.load(new DiaryEntry());
  expect(choices.contractOptions.options()?.map(({ value }) => value)).toEqual(offered);
});
