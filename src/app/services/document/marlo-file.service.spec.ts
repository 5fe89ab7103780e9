import { TestBed } from '@angular/core/testing';
import { Files } from '../../platform/files';
import { MarloFileService } from './marlo-file.service';

const write = vi.fn(() => Promise.resolve('file:///data/file'));
const open = vi.fn(() => Promise.resolve());
const aFile = {
  fileName: 'Site report 12-3',
  fileExtension: 'pdf',
  fileContent: 'QUJD',
  fileMimeType: 'application/pdf',
};

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  TestBed.configureTestingModule({ providers: [{ provide: Files, useValue: { write, open } }] });
});

it.each([
  [{}, 'Site_report_12_3.pdf'],
  [{ fileName: 'Invoice #12 (May)', fileExtension: '.PDF' }, 'Invoice__12_(May).PDF'],
  [{ fileName: '../../shared', fileContent: 'data:application/pdf;base64,QUJD' }, '.._.._shared.pdf'],
])('writes the file under a name that is valid on every device, and opens it', async (change, name) => {
  expect(await TestBed.inject(MarloFileService).open({ ...aFile, ...change })).toBe(true);
  const file = { name, mimeType: 'application/pdf', content: 'QUJD' };
  expect(write).toHaveBeenLastCalledWith(file);
  expect(open).toHaveBeenLastCalledWith('file:///data/file', file);
});

it('names the type of a file that no app can open, with markup escaped', async () => {
  open.mockRejectedValueOnce(new Error('No app'));
  expect(await TestBed.inject(MarloFileService).open({ ...aFile, fileExtension: '<b>X' })).toBe(false);
  const message = () => document.querySelector('ion-alert .alert-message');
  await vi.waitFor(() => expect(message()?.textContent).toContain('supports .<b>x files.'));
});
