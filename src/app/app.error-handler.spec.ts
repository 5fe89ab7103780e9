import { TestBed } from '@angular/core/testing';
import { AppErrorHandler } from './app.error-handler';
import { html } from './infrastructure/utils/html';
import { asReported, UserFacingError } from './infrastructure/utils/errors';
import { MarloToastsService } from './services/overlays/marlo-toasts.service';

const refused = new UserFacingError('Server Error', html`<b>No</b>`, 'No');

it.each([
  ['an error that has not been shown yet', new TypeError('no such field'), [['Something Went Wrong', 'no such field']]],
  ['a thrown value that is not an Error', 'a text', [['Something Went Wrong', 'a text']]],
  ['the text of a refusal that no caller has shown', refused, [['Server Error', html`<b>No</b>`]]],
  ['nothing for an error that has already been shown', asReported(refused), []],
  ['nothing for ResizeObserver loops', new Error('ResizeObserver loop completed with undelivered notifications.'), []],
])('shows %s', (_, error, toasts) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const shown = vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
  TestBed.inject(AppErrorHandler).handleError(error);
  expect(shown.mock.calls).toEqual(toasts);
});
