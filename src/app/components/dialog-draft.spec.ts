import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MarloAlertService } from '../services/overlays/marlo-alert.service';
import { MarloModalService } from '../services/overlays/marlo-modal.service';
import { dialogDraft } from './dialog-draft';

const ask = vi.fn<MarloAlertService['ask']>();
const dismiss = vi.fn(() => Promise.resolve(true));

@Component({ selector: 'app-note-dialog', template: '' })
class NoteDialogComponent {
  readonly draft = dialogDraft(
    () => ({ note: 'old' }),
    () => ({ header: 'Unsaved Changes', message: 'Discard them?' }),
  );
}

async function openDialog() {
  vi.clearAllMocks();
  TestBed.overrideProvider(MarloAlertService, { useValue: { ask } });
  TestBed.overrideProvider(MarloModalService, { useValue: { dismiss } });
  const dialog = TestBed.createComponent(NoteDialogComponent);
  const modal = document.createElement('ion-modal');
  modal.append(dialog.nativeElement as HTMLElement);
  await dialog.whenStable();
  const swipe = () => (modal.canDismiss as () => Promise<boolean>)();
  return { dialog, draft: dialog.componentInstance.draft, swipe };
}

it('asks only once before discarding changes, and not at all if nothing has changed', async () => {
  const { draft, swipe } = await openDialog();
  draft.set({ note: 'new' });
  ask.mockResolvedValueOnce(false);
  expect(await Promise.all([swipe(), draft.cancel()])).toEqual([false, undefined]);
  expect([ask.mock.calls.length, dismiss.mock.calls.length]).toEqual([1, 0]);

  draft.set({ note: 'old' });
  expect(await swipe()).toBe(true);
  await draft.cancel();
  expect([ask.mock.calls.length, dismiss.mock.calls.length]).toEqual([1, 1]);
});

it('cannot be left while it asks something else, and closes no other dialog after it was left', async () => {
  const { dialog, draft, swipe } = await openDialog();
  draft.set({ note: 'new' });
  const answer = Promise.withResolvers<void>();
  const question = draft.once(() => answer.promise);
  expect(await swipe()).toBe(false);
  expect(ask).not.toHaveBeenCalled();
  answer.resolve();
  await question;

  dialog.destroy(); // the user has discarded the changes
  draft.done();
  expect(dismiss).not.toHaveBeenCalled();
});
