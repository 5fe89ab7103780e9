import { a } from '../../../testing/records';
import { RelayError } from '../../services/relay/relay-error';
import { buildEmailBody } from './support-report';

const reporter = {
  device: { manufacturer: 'Acme', model: 'One', platform: 'Android', osVersion: '16', serial: 'secret' },
  appVersion: '1.0.0',
  company: 'Smith & Sons',
  userId: '<7>',
  userInfo: '',
};
const errors = [
  { requestType: 2, message: 'Locked <by>\r\nTom', dateRecorded: '2026-07-01T08:05:00.000Z' },
  { requestType: 28, message: 'Gone' },
].map(error => a(RelayError, error));

it('writes the report as plain text', () => {
  expect(buildEmailBody(reporter, errors, false)).toBe(`DEVICE: Acme One | Android 16

APP: Brimley for Android version 1.0.0

COMPANY: Smith & Sons

USER: <7>

USER-PROVIDED INFORMATION:
(none)

ERRORS:

DATE: 01/07/2026 09:05

COMPANY: Smith & Sons

CONTEXT: Getting Company List

EXCEPTION: Locked <by><br />Tom

--------------

DATE: (no date)

COMPANY: Smith & Sons

CONTEXT: (unknown request type)

EXCEPTION: Gone

--------------`);
});

it('writes the same report as HTML, with markup in its texts escaped', () => {
  const body = document.createElement('div');
  body.innerHTML = buildEmailBody({ ...reporter, userInfo: 'It <stopped>' }, errors, true);
  const cells = [...body.querySelectorAll('td, em')].map(cell => cell.textContent);
  expect(cells).toEqual([
    ...['Device', 'Acme One | Android 16', 'App', 'Brimley for Android version 1.0.0'],
    ...['Company', 'Smith & Sons', 'User', '<7>', 'It <stopped>'],
    ...['01/07/2026 09:05', 'Smith & Sons', 'Getting Company List', 'Locked <by>Tom'],
    ...['(no date)', 'Smith & Sons', '(unknown request type)', 'Gone'],
  ]);
});
