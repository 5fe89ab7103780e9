import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { a } from '../../../../testing/records';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import type { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import type { ContractType } from '../../../infrastructure/enums/orders';
import { Contract } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { DiaryEntry } from '../entry/diary-entry';
import { EntryChoices } from './entry-choices';
import { EntryFormComponent } from './entry-form.component';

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
  expect(choices.contractOptions.options()?.map(({ description }) => description)).toEqual(offered);
});

it('links an entry to the chosen contract, not to one of another type with the same number', async () => {
  TestBed.configureTestingModule({
    providers: [
      ...[provideMemoryDatabase(), provideReplies(() => ({ statusCode: 1 })), provideToasts({ error: vi.fn() })],
      EntryChoices,
    ],
  });
  await openAppDatabase();
  const companyUuid = (await openCompanies({ useMinorWorks: true })).currentCompany()!.uuid;
  const [quoted, dayWork, minorWork] = [1, 2, 3].map(contractType =>
    a(Contract, {
      companyUuid,
      contractNumber: '7',
      contractType: contractType as ContractType,
      quoteNumber: contractType,
    }),
  );
  for (const contract of [quoted!, dayWork!, minorWork!]) await TestBed.inject(MarloContractService).saveOne(contract);
  const choices = TestBed.inject(EntryChoices);
  const form = TestBed.createComponent(EntryFormComponent);
  form.componentRef.setInput('entry', a(DiaryEntry, { refNo: '7', quoteNo: 2 }));
  form.componentRef.setInput('showCustomerWarning', false);
  await choices.load(form.componentInstance.entry());
  const select = () => form.debugElement.query(({ attributes }) => attributes['label'] === 'Contract Number');
  const chosen = () => {
    form.detectChanges();
    return (select().componentInstance as MarloSelectComponent<string>).value();
  };
  expect(chosen()).toBe(dayWork!.uuid);
  select().triggerEventHandler('mloChange', minorWork!.uuid);
  expect([chosen(), form.componentInstance.entry().quoteNo]).toEqual([minorWork!.uuid, 3]);
  choices.contractFilter.set('Q');
  expect(chosen()).not.toBe(quoted!.uuid);
});
