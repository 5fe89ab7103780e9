import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MarloModalService } from '../services/overlays/marlo-modal.service';
import { injectSmallDialog } from './small-dialog';

@Component({ selector: 'app-opener', template: '' })
class OpenerComponent {
  readonly showDialog = injectSmallDialog();
}

it('closes a dialog without a result when its opener is destroyed', async () => {
  const modals = TestBed.inject(MarloModalService);
  const opener = TestBed.createComponent(OpenerComponent);
  const answer = opener.componentInstance.showDialog(OpenerComponent, {});
  await vi.waitFor(async () => expect(await modals.getTop()).toBeDefined());
  opener.destroy();
  expect(await answer).toBeUndefined();
  await vi.waitFor(async () => expect(await modals.getTop()).toBeUndefined());
});
