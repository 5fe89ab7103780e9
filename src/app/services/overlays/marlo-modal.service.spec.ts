import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MarloModalService } from './marlo-modal.service';

@Component({ selector: 'app-test-dialog', template: '' })
class TestDialogComponent {}

const component = TestDialogComponent;
let modals: MarloModalService;
beforeEach(() => (modals = TestBed.inject(MarloModalService)));

it('closes a small dialog only through the service, which passes on its result', async () => {
  const modal = await modals.create({ component }, 'popover');
  await modal.present();
  expect(await modal.dismiss()).toBe(false);

  const answer = modal.onDidDismiss();
  await modals.dismiss({ picked: 42 }, 'confirm');
  expect(await answer).toEqual({ data: { picked: 42 }, role: 'confirm' });
  await expect(modals.dismiss()).rejects.toThrow('No dialog is open');
});

it('closes all dialogs, unless the user wants to stay in one', async () => {
  const canDismiss = vi.fn<() => Promise<boolean>>().mockResolvedValueOnce(false).mockResolvedValue(true);
  const editor = await modals.create({ component, canDismiss });
  await editor.present();
  await (await modals.create({ component })).present();
  expect(await modals.dismissAll()).toBe(false);
  expect(await modals.getTop()).toBe(editor);
  expect(await modals.dismissAll()).toBe(true);
  expect(await modals.getTop()).toBeUndefined();
});

it('also closes a dialog that is still opening, and waits for one that is already closing', async () => {
  const first = await modals.create({ component });
  void first.present();
  await new Promise(resolve => setTimeout(resolve)); // has its content, but takes two more frames to appear
  expect(await modals.dismissAll()).toBe(true);
  expect(first.isConnected).toBe(false);

  const second = await modals.create({ component });
  await second.present();
  void second.dismiss();
  expect(await modals.dismissAll()).toBe(true);
  expect(second.isConnected).toBe(false);
});

it('sets the options that the caller left out', async () => {
  expect(await modals.setMarloDefaultOptions({ component, cssClass: 'mlo-date-picker' }, 'popover')).toMatchObject({
    backdropDismiss: false,
    canDismiss: false,
    cssClass: 'mlo-date-picker mlo-modal mlo-popover-modal',
  });
  expect(await modals.setMarloDefaultOptions({ component, canDismiss: true }, 'popover')).toMatchObject({
    canDismiss: true,
  });
  expect(await modals.setMarloDefaultOptions({ component }, 'sheet')).toMatchObject({
    backdropDismiss: true,
    breakpoints: [0, 0.33, 0.66],
    initialBreakpoint: 0.33,
  });
  const ownStops = { component, breakpoints: [0, 0.5, 1], backdropDismiss: false };
  expect(await modals.setMarloDefaultOptions(ownStops, 'sheet')).toMatchObject({ ...ownStops, initialBreakpoint: 0.5 });
});

it('shows a card on top of the dialog that opens it', async () => {
  const below = await modals.create({ component });
  await below.present();
  const card = await modals.create({ component });
  expect(card.presentingElement).toBe(below);
  expect(card.id).not.toBe(below.id);
  await modals.dismiss();
});

it('can close a small dialog that is covered by another one', async () => {
  const below = await modals.create({ component }, 'popover');
  await below.present();
  const above = await modals.create({ component }, 'popover');
  await above.present();
  expect(await modals.dismiss(undefined, undefined, below.id)).toBe(true);
  expect(await modals.getTop()).toBe(above);
  await modals.dismiss();
});
