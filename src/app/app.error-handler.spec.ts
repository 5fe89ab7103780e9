import { TestBed } from '@angular/core/testing';
import { AppErrorHandler } from './app.error-handler';
import { html } from './infrastructure/utils/html';
import { asTold, UntoldError } from './infrastructure/utils/told-error';
import { MarloToastsService } from './services/overlays/marlo-toasts.service';

const refused = new UntoldError('Server Error', html`<b>No</b>`, 'No');

it.each([
  ['an error that nobody has told yet', new TypeError('no such field'), [['Something Went Wrong', 'no such field']]],
  ['what is no error', 'a text', [['Something Went Wrong', 'a text']]],
  ['a refusal that was left to the caller, in its own words', refused, [['Server Error', html`<b>No</b>`]]],
  ['nothing that has been told', asTold(refused), []],
  ['nothing of the size of a row', new Error('ResizeObserver loop completed with undelivered notifications.'), []],
])('says %s', (_, error, toasts) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const shown = vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
  TestBed.inject(AppErrorHandler).handleError(error);
  expect(shown.mock.calls).toEqual(toasts);
});
