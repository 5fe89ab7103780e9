import type { IncomingHttpHeaders } from 'node:http';
import { Endpoint, endpointName } from '../src/app/infrastructure/enums/endpoint.ts';
import { DispatchCode, HttpStatusCode } from '../src/app/infrastructure/enums/relay.ts';
import { practiceSettings } from '../src/environments/practice-settings.ts';
import { approvalsArea } from './areas/approvals.ts';
import { companiesArea } from './areas/companies.ts';
import { contractEnquiriesArea } from './areas/contract-enquiries.ts';
import { contractsArea } from './areas/contracts.ts';
import { deliveriesArea } from './areas/deliveries.ts';
import { devicesArea } from './areas/devices.ts';
import { diaryArea } from './areas/diary.ts';
import { opportunitiesArea } from './areas/opportunities.ts';
import { plantOnHireArea } from './areas/plant-on-hire.ts';
import { purchaseOrdersArea } from './areas/purchase-orders.ts';
import { referenceListsArea } from './areas/reference-lists.ts';
import { tasksArea } from './areas/tasks.ts';
import { timeSheetsArea } from './areas/time-sheets.ts';
import { usersArea } from './areas/users.ts';
import { versionArea } from './areas/version.ts';
import { faultsOf } from './body.ts';
import { type Area, type Message, type Question, Refusal } from './message.ts';
import type { Reply } from './next-reply.ts';
import type { Device, Office } from './office.ts';

/** The areas whose messages the relay forwards to the back office. */
const officeAreas: Area = {
  ...versionArea,
  ...usersArea,
  ...companiesArea,
  ...referenceListsArea,
  ...contractsArea,
  ...contractEnquiriesArea,
  ...purchaseOrdersArea,
  ...deliveriesArea,
  ...plantOnHireArea,
  ...timeSheetsArea,
  ...approvalsArea,
  ...tasksArea,
  ...diaryArea,
  ...opportunitiesArea,
};

/** A request as the app sent it. */
export interface ReceivedRequest {
  /** The message code, also for requests whose address doesn't contain it. */
  endpoint: Endpoint;
  channel: number;
  method: string;
  /** Path and query string. */
  url: string;
  headers: IncomingHttpHeaders;
  body: Record<string, unknown>;
}

const relayAddress = new RegExp(`^${practiceSettings.relayAddress.replace('{channel}', String.raw`(\d+)`)}([^?]*)`);
const ownPaths: Record<string, Endpoint> = {
  'devicetokens/activatedevice': Endpoint.deviceActivation,
  'devicepush/registertoken': Endpoint.registerPushToken,
  'devicepush/deregistertoken': Endpoint.deregisterPushToken,
  'devicepush/pokeself': Endpoint.sendTestNotification,
};

/** Reads channel and message code from an address; undefined if the relay has no such address. */
export function readAddress(url: string): Pick<ReceivedRequest, 'endpoint' | 'channel'> | undefined {
  const [, channel, path = ''] = relayAddress.exec(url) ?? [];
  const endpoint = ownPaths[path] ?? Number(/^devicemessages\/postonpremise\/(\d+)\/$/.exec(path)?.[1]);
  return endpoint ? { endpoint: endpoint as Endpoint, channel: Number(channel) } : undefined;
}

/** Finds mistakes of the app in a request, however it is answered. */
export function findFaults(request: ReceivedRequest, office: Office): string[] {
  const { endpoint, channel, headers } = request;
  const { appVersion, ...body } = request.body;
  const isActivation = endpoint === Endpoint.deviceActivation;
  const message = devicesArea[endpoint] ?? officeAreas[endpoint];
  const device = deviceOf(request, office);
  const faults = message ? faultsOf(body, message.fields) : ['not declared'];
  if (device && !faults.length) faults.push(...(message?.check?.({ body: body as never, device, office }) ?? []));

  if (request.method !== 'POST') faults.push(`sent with ${request.method}`);
  if (headers['content-type'] !== 'application/json') faults.push(`the content type is ${headers['content-type']}`);
  if (typeof appVersion !== 'string' || !appVersion) faults.push('appVersion is missing');
  if (isActivation === 'authorization' in headers)
    faults.push(isActivation ? 'sent with a token' : 'sent without a token');
  if (device && channel !== office.relayChannel) faults.push(`sent to channel ${channel}`);
  if (request.url.includes('?') !== (body['includeButtons'] === true)) faults.push('address and body differ');
  return faults.map(fault => `${endpointName(endpoint) ?? endpoint}: ${fault}`);
}

/** Handles a request as the relay and the back office behind it would. */
export function handle(request: ReceivedRequest, office: Office): Reply {
  const device = deviceOf(request, office);
  if (!device && request.endpoint !== Endpoint.deviceActivation)
    return { status: HttpStatusCode.unauthorised, body: '' };
  if (device?.user.blocked) return { status: HttpStatusCode.forbidden, body: '' };

  const question = { body: request.body as never, device: device!, office };
  const ownMessage = devicesArea[request.endpoint];
  const reply = ownMessage ? ownMessage.answer(question) : forward(officeAreas[request.endpoint], question);
  return { status: HttpStatusCode.ok, body: JSON.stringify(reply) };
}

function forward(message: Message | undefined, question: Question<never>): object {
  if (!message) return { DispatchCode: DispatchCode.noSuchRequestId };
  try {
    return { DispatchCode: DispatchCode.success, statusCode: 0, ...message.answer(question) };
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return { DispatchCode: DispatchCode.success, statusCode: error.statusCode, statusMessage: error.message };
  }
}

function deviceOf({ headers }: ReceivedRequest, office: Office): Device | undefined {
  return office.deviceOf(/^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1] ?? '');
}
