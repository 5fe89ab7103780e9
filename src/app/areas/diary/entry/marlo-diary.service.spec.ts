import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { provideToasts } from '../../../../testing/toasts';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { HttpFailure } from '../../../platform/http';
import { Network } from '../../../platform/network';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { EditedRecord } from '../../../services/relay/edited-record';
import type { DiaryEntry } from './diary-entry';
import { MarloDiaryService } from './marlo-diary.service';
import { newEntry } from './new-entry';

const startDate = '2026-06-03T09:00:00';
/** The results of the dialogs, in the order in which they open. */
let outcomes: object[];
/** The entries in the back office. Every change increases `updatedAt`, and a change to an older version is refused. */
let office: { id: number; updatedAt: number; purpose: string; startDate: string }[];
let answerList: () => unknown;
let isAnswerLost: boolean;
let isRefusing: boolean;
let companies: MarloCompanyService;
let diary: MarloDiaryService;

beforeEach(async () => {
  office = [{ id: 1, updatedAt: 1, purpose: 'Ring Ann', startDate }];
  outcomes = [];
  answerList = () => ({ statusCode: 0, diaryEntries: office });
  isAnswerLost = false;
  isRefusing = false;
  const modal = { present: () => Promise.resolve(), onDidDismiss: () => Promise.resolve({ data: outcomes.shift() }) };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideToasts({ error: vi.fn(), success: vi.fn() }),
      provideReplies((endpoint, { action }) => {
        if (endpoint === Endpoint.getDiaryEntries) return answerList();
        if (endpoint === Endpoint.getDiaryColors) return { statusCode: 0, diaryEntriesColours: [] };
        return change(action as Action);
      }),
      { provide: MarloModalService, useValue: { create: vi.fn(() => modal), getTop: () => undefined } },
      { provide: MarloPlainToastService, useValue: { show: vi.fn() } },
      { provide: Network, useValue: { isConnected: () => Promise.resolve(true) } },
    ],
  });
  await openAppDatabase();
  companies = await openCompanies();
  vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/diary');
  diary = TestBed.inject(MarloDiaryService);
  await diary.refresh();
});

interface Action {
  entryID?: number;
  entryRowVersion?: number;
  entryDescription: string;
  entryNote?: string | null;
}

function change({ entryID, entryRowVersion, entryDescription, entryNote }: Action): object {
  if (isRefusing) return { statusCode: 1, statusMessage: 'Comments=Not today' };
  const known = office.find(({ id }) => id === entryID);
  if (known?.updatedAt !== entryRowVersion) return { statusCode: 1, statusMessage: 'Comments=It has changed' };
  const notes = entryNote?.trim().replace('\n', '\r\n');
  if (known) Object.assign(known, { purpose: entryDescription.trim(), notes, updatedAt: known.updatedAt + 1 });
  else office.push({ id: office.length + 1, updatedAt: 1, purpose: entryDescription, startDate });
  if (isAnswerLost) throw new HttpFailure(undefined, '');
  return { statusCode: 0, entryId: String(known?.id ?? office.length) };
}

it.each([
  { name: 'the diary shows it', isOpenedAgain: true },
  { name: 'the diary cannot be downloaded', answer: () => ({ statusCode: 1 }), isOpenedAgain: false },
  {
    name: 'the user has switched to a company that also has an entry with this id',
    answer: () => {
      companies.setCurrentCompany(companies.companies()[1]!);
      answerList = () => ({ statusCode: 0, diaryEntries: office });
      return answerList();
    },
    isOpenedAgain: false,
  },
])('a saved entry is opened again if $name: $isOpenedAgain', async ({ answer, isOpenedAgain }) => {
  const [entry] = diary.entries();
  outcomes = [{ kind: 'saved', id: 1 }];
  if (answer) answerList = answer;
  await diary.entryTapped(entry!);
  expect(TestBed.inject(MarloModalService).create).toHaveBeenCalledTimes(isOpenedAgain ? 2 : 1);
});

it('finds out whether a change was saved if its reply is lost, even after switching to another company', async () => {
  const { uuid: companyUuid } = companies.requireCurrentCompany();
  const [entry] = diary.entries();
  const added = newEntry({ companyUuid, startDate, purpose: 'Ring Ben', entryType: 'CUSTOM_Call' });
  const record = new EditedRecord<DiaryEntry>('updatedAt');
  const answer = answerList;
  isAnswerLost = true;
  answerList = () => ({ statusCode: 1 });
  await expect(diary.perform(DiaryEntryAction.edit, added, record)).rejects.toThrow('You can try again');
  companies.setCurrentCompanyById(2);
  Object.assign(office[1]!, { notes: "A colleague's", updatedAt: 2 });
  answerList = answer;
  isAnswerLost = false;
  expect(await diary.perform(DiaryEntryAction.edit, withChanges(added, { purpose: 'Ring Carol' }), record)).toBe(2);
  isAnswerLost = true;
  const changed = withChanges(entry!, { purpose: 'Ring Dora ', notes: 'At noon\nor later ' });
  expect(await diary.perform(DiaryEntryAction.edit, changed)).toBe(1);
  expect(office).toMatchObject([{ purpose: 'Ring Dora' }, { purpose: 'Ring Carol', notes: "A colleague's" }]);
});

it('downloads the diary when the user closes the editor after an unconfirmed change', async () => {
  const [entry] = diary.entries();
  const answer = answerList;
  isAnswerLost = true;
  answerList = () => ({ statusCode: 1 });
  const added = newEntry({ companyUuid: entry!.companyUuid, purpose: 'Ring Ben', entryType: 'CUSTOM_Call' });
  await expect(diary.perform(DiaryEntryAction.edit, added)).rejects.toThrow('You can try again');
  answerList = answer;
  await diary.entryTapped(entry!); // the editor closes without a result
  expect(diary.entries().map(({ purpose }) => purpose)).toEqual(['Ring Ann', 'Ring Ben']);
});

it('reports a refusal even if the change would have had no effect', async () => {
  const [entry] = diary.entries();
  isRefusing = true;
  await expect(diary.perform(DiaryEntryAction.updateNote, entry!)).rejects.toThrow('Not today');
});

it('knows whether a change was made even if the diary that was looked up cannot be stored or read', async () => {
  const [entry] = diary.entries();
  const database = TestBed.inject(MarloDatabaseService);
  isRefusing = true;
  vi.spyOn(database, 'read').mockRejectedValueOnce(new ReportedError('The disk is full'));
  await expect(diary.perform(DiaryEntryAction.delete, entry!)).rejects.toThrow('Not today');
  isRefusing = false;
  isAnswerLost = true;
  vi.spyOn(database, 'executeTogether').mockRejectedValueOnce(new ReportedError('The disk is full'));
  expect(await diary.perform(DiaryEntryAction.edit, withChanges(entry!, { purpose: 'Ring Ben' }))).toBe(1);
});

it('reloads the diary once and reports an error if somebody else has changed the entry', async () => {
  const [entry] = diary.entries();
  const download = vi.fn(answerList);
  answerList = download;
  Object.assign(office[0]!, { updatedAt: 2, purpose: 'Ring Ben' });
  await expect(diary.perform(DiaryEntryAction.delete, entry!)).rejects.toThrow('changed');
  expect(diary.entries()).toMatchObject([{ purpose: 'Ring Ben', updatedAt: 2 }]);
  expect(download).toHaveBeenCalledOnce();
});
