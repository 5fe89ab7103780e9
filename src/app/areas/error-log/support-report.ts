import { endpointContext } from '../../infrastructure/enums/endpoint';
import { formatDate } from '../../infrastructure/utils/dates';
import { html, type Html, linesAsHtml } from '../../infrastructure/utils/html';
import type { DeviceInformation } from '../../platform/device';
import { type RelayError, unknownDate } from '../../services/relay/relay-error';

/** What the report tells support besides the errors. */
export interface Reporter {
  device: DeviceInformation;
  appVersion: string;
  company: string;
  userId: string;
  /** What the user has typed for support. */
  userInfo: string;
}

export function buildEmailBody(reporter: Reporter, errors: readonly RelayError[], asHtml: boolean): string {
  return asHtml ? String(buildHtmlBody(reporter, errors)) : buildTextBody(reporter, errors);
}

/** Date and time of the error, or "" if unknown. */
export function momentOf({ dateRecorded }: RelayError): string {
  return dateRecorded === unknownDate ? '' : formatDate(dateRecorded, 'dd/MM/yyyy HH:mm');
}

function describeDevice({ device, appVersion }: Reporter): [device: string, app: string] {
  const { manufacturer, model, platform, osVersion } = device;
  return [`${manufacturer} ${model} | ${platform} ${osVersion}`, `Brimley for ${platform} version ${appVersion}`];
}

function buildHtmlBody(reporter: Reporter, errors: readonly RelayError[]): Html {
  const [device, app] = describeDevice(reporter);
  const details = [
    ['Device', device],
    ['App', app],
    ['Company', reporter.company],
    ['User', reporter.userId],
  ].map(([name, value]) => html`<tr><td><strong>${name}</strong></td><td>${value}</td></tr>`);
  const rows = errors.map(
    error =>
      html`<tr>
        <td>${momentOf(error) || '(no date)'}</td><td>${reporter.company}</td>
        <td>${endpointContext(error.requestType)}</td><td>${linesAsHtml(error.message)}</td>
      </tr>`,
  );
  return html`<table border="0">${join(details)}</table>
    <hr />
    <p><strong>User-Provided Information: </strong><br /><br /><em>${linesAsHtml(reporter.userInfo || '(none)')}</em></p>
    <hr />
    <p><strong>Errors</strong></p>
    <table border="1" cellpadding="4" style="border-collapse: collapse">
      <tr><th>Date</th><th>Company</th><th>Context</th><th>Exception</th></tr>
      ${join(rows)}
    </table>`;
}

function join(parts: readonly Html[]): Html {
  return parts.reduce((joined, part) => html`${joined}${part}`, html``);
}

function buildTextBody(reporter: Reporter, errors: readonly RelayError[]): string {
  const [device, app] = describeDevice(reporter);
  return [
    `DEVICE: ${device}`,
    `APP: ${app}`,
    `COMPANY: ${reporter.company}`,
    `USER: ${reporter.userId}`,
    `USER-PROVIDED INFORMATION:\n${reporter.userInfo || '(none)'}`,
    'ERRORS:',
    ...errors.flatMap(error => [
      `DATE: ${momentOf(error) || '(no date)'}`,
      `COMPANY: ${reporter.company}`,
      `CONTEXT: ${endpointContext(error.requestType)}`,
      `EXCEPTION: ${error.message.replace(/\r?\n/g, '<br />')}`,
      '-'.repeat(14),
    ]),
  ].join('\n\n');
}
