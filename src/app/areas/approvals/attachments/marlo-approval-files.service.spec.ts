import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { MarloFileService } from '../../../services/document/marlo-file.service';
import { Approval } from '../document/approval';
import { ApprovalFileInfo, calculateFileSize, fileIconOf } from './approval-file-info';
import { MarloApprovalFilesService } from './marlo-approval-files.service';

const answer = vi.fn();
const error = vi.fn();
const open = vi.fn<(file: object) => Promise<boolean>>();
let approval: Approval;
let service: MarloApprovalFilesService;

beforeEach(async () => {
  for (const mock of [answer, error, open]) mock.mockReset();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideReplies(answer),
      provideToasts({ error }),
      { provide: MarloFileService, useValue: { open } },
    ],
  });
  await openAppDatabase();
  const companyUuid = (await openCompanies()).currentCompany()!.uuid;
  approval = a(Approval, { uuid: 'approval', companyUuid, sourceDocumentID: 9, documentSource: 1 });
  service = TestBed.inject(MarloApprovalFilesService);
});

const file = (fileName: string, isQORN = false, fileExtension = '.pdf') => ({ fileName, fileExtension, isQORN });
const list = async (...files: object[]) => {
  answer.mockReturnValueOnce({ statusCode: 0, files });
  await service.getFileListFromServer(approval);
  return service.attachmentsOf(approval);
};
const fetch = (attachment: ApprovalFileInfo, fileContent: unknown) => {
  answer.mockReturnValueOnce({ statusCode: 0, fileContent });
  return service.open(attachment, approval);
};

it('keeps downloaded files with their attachments as long as these are listed', async () => {
  const [quote, scan, twin] = await list(file('Quote'), file('Quote', true), file('Quote'));
  await fetch(scan!, 'c2Nhbg==');
  expect(answer).toHaveBeenLastCalledWith(27, {
    ...{ companyId: 1, documentSource: 1, sourceDocumentId: 9, wantedFile: 'Quote.pdf', isQORN: true },
    appVersion: expect.any(String) as string,
  });

  const again = await list(file('New'), file('Quote', true), file('Quote', false, '.PDF'), file('Quote'));
  expect(again.map(({ fileName, isQORN, downloadDate }) => [fileName, isQORN, !!downloadDate])).toEqual([
    ['New', false, false],
    ['Quote', true, true],
    ['Quote', false, false],
    ['Quote', false, false],
  ]);
  expect([again[1]!.uuid, again[3]!.uuid]).toEqual([scan!.uuid, quote!.uuid]);
  expect(new Set([...again, twin!].map(({ uuid }) => uuid)).size).toBe(5);
  expect(await service.getContent(scan!)).toBe('c2Nhbg==');
  expect(await list()).toEqual([]);
});

it('opens a downloaded file without another request until the copy is deleted', async () => {
  const [quote] = await list(file('Quote'));
  const opening = fetch(quote!, 'data:application/pdf;base64,cXVvdGU=');
  await service.open(quote!, approval); // a second tap
  await opening;
  await service.open(quote!, approval);
  expect([answer.mock.calls.length, open.mock.calls.length, error.mock.calls]).toEqual([2, 2, []]);
  await service.deleteLocal(quote!);
  expect(service.attachmentsOf(approval)[0]!.downloadDate).toBeNull();
  await fetch(quote!, 'cXVvdGU=');
  expect(answer).toHaveBeenCalledTimes(3);
});

it.each([
  ['is empty', { statusCode: 0, fileContent: '' }],
  ['is missing', { statusCode: 0 }],
  ['is damaged', { statusCode: 0, fileContent: '<html>' }],
  ['is refused', { statusCode: 1, statusMessage: 'Comments=It is locked' }],
])('shows an error, and stores and opens nothing, if the content %s', async (_, reply) => {
  const [quote] = await list(file('Quote'));
  answer.mockReturnValueOnce(reply);
  await service.open(quote!, approval);
  expect(error).toHaveBeenCalledOnce();
  expect([open.mock.calls, service.isBusy(quote!), await service.getContent(quote!)]).toEqual([[], false, '']);
});

it('shows an error if a file cannot be written', async () => {
  const [quote] = await list(file('Quote'));
  open.mockRejectedValueOnce(new Error('The disk is full'));
  await fetch(quote!, 'cXVvdGU=');
  expect(error).toHaveBeenCalledExactlyOnceWith("Can't Open File", expect.stringContaining('Quote'));
});

it.each([
  ['AAAA', 3],
  ['AA==', 1],
  ['data:image/png;base64,AAA=', 2],
  ['', 0],
])('counts the bytes in "%s"', (content, size) => {
  expect(calculateFileSize(content)).toBe(size);
});

it('has a picture for each type of file', () => {
  const of = (fileExtension: string) => fileIconOf(a(ApprovalFileInfo, { fileExtension }));
  expect([of('.PDF'), of('.tar.gz')]).toEqual(['assets/img/file/pdf.png', 'assets/img/file/other.png']);
});
