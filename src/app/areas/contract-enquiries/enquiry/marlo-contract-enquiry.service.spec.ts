import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { MarloContractEnquiryService } from './marlo-contract-enquiry.service';

it('updates downloaded contracts under their old keys, so that open pages still find them', async () => {
  const answer = vi.fn();
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase(), provideReplies(answer)] });
  await openAppDatabase();
  const companies = await openCompanies();
  const enquiries = TestBed.inject(MarloContractEnquiryService);
  const download = (...entries: object[]) => {
    answer.mockReturnValueOnce({ DispatchCode: 0, statusCode: 0, enquiries: entries });
    return enquiries.download();
  };

  const given = { contractTypeLetterAndNumber: 'Q1', salesLedgerAllocations: 100.25, projectStartDate: '1900-01-01' };
  await download(given, { contractTypeLetterAndNumber: 'Q2' });
  const [first] = await enquiries.getAll();
  expect(first).toMatchObject({ ...given, profitLoss: null, projectStatus: null });

  await download({ contractTypeLetterAndNumber: 'Q3' }, { ...given, profitLoss: -5 });
  expect(await enquiries.count()).toBe(2);
  expect(await enquiries.getOne(first!.uuid)).toMatchObject({ ...given, profitLoss: -5 });

  companies.setCurrentCompanyById(2);
  expect(await enquiries.count()).toBe(0);
  await download();
  companies.setCurrentCompanyById(1);
  expect(await enquiries.count()).toBe(2);
});
