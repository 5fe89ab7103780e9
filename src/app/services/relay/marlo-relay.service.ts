import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { environment } from '../../../environments/environment';
import { Endpoint, endpointName } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { AppVersion } from '../../platform/app-version';
import { Http } from '../../platform/http';
import { Network } from '../../platform/network';
import { versionFromReply } from '../account/brimley-version';
import type { Identity } from '../account/identity';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloIdentityService } from '../account/marlo-identity.service';
import { UserContexts } from '../account/user-context';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayErrorService } from './marlo-relay-error.service';
import { communicationFailure, decipherErrorMessage, offline, refusalIn, unsuccessful } from './relay-failure';
import { readReply, type RelayReply } from './relay-reply';

export interface CallOptions {
  /** Leaves it to the caller to show errors. They are still logged. */
  suppressErrors?: boolean;
}

/** Requests with an address of their own; all others are messages that the relay passes on to the back office. */
const paths = new Map<Endpoint, string>([
  [Endpoint.deviceActivation, 'devicetokens/activatedevice'],
  [Endpoint.registerPushToken, 'devicepush/registertoken'],
  [Endpoint.deregisterPushToken, 'devicepush/deregistertoken'],
  [Endpoint.sendTestNotification, 'devicepush/pokeself'],
]);

/** Errors in these requests are always shown, because the user is waiting for the result. */
const alwaysReported = new Set<Endpoint>([Endpoint.deviceActivation, Endpoint.sendTestNotification]);

/** Sends all requests to the relay and the back office. */
@Service()
export class MarloRelayService {
  private readonly platform = inject(Platform);
  private readonly http = inject(Http);
  private readonly network = inject(Network);
  private readonly appVersion = inject(AppVersion);
  private readonly database = inject(MarloDatabaseService);
  private readonly toasts = inject(MarloToastsService);
  private readonly identities = inject(MarloIdentityService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contexts = inject(UserContexts);
  private readonly errors = inject(MarloRelayErrorService);

  /**
   * Sends a request and returns the fields of the reply; none if it is empty. The caller must check the status. On
   * failure, logs and shows the error, then rejects. If somebody else signs in meanwhile, rejects without telling that
   * user anything.
   */
  async call<T extends object>(
    endpoint: Endpoint,
    payload: object = {},
    { suppressErrors = false }: CallOptions = {},
  ): Promise<Partial<T & RelayReply>> {
    const isQuiet = suppressErrors && !alwaysReported.has(endpoint);
    await this.platform.ready().catch(() => {
      throw new Error('Platform failed to initialise');
    });
    if (!(await this.network.isConnected())) throw this.rejection(offline(), isQuiet);

    const identity = this.identities.identity();
    const company = this.companies.currentCompany();
    const { assertSameUser } = this.contexts.capture();
    const url = buildBaseUrl(identity) + pathTo(endpoint, payload);
    console.log(`RELAY SVC: Making POST request to endpoint "${endpointName(endpoint)}" (${url})...`);
    let reply: RelayReply = {};
    let failure: UserFacingError | undefined;
    try {
      const body = await this.http.post(url, await this.withVersion(payload), this.headers(endpoint, identity));
      console.log('RELAY SVC: Response received!');
      reply = await readReply(body);
      failure = refusalIn(reply);
    } catch (error) {
      console.log('RELAY SVC: POST failed');
      failure = communicationFailure(error);
    }
    assertSameUser();
    if (!failure) return reply as Partial<T & RelayReply>;
    // Not awaited: if logging fails, the result of the request is still the same.
    this.errors.logWithUrl(String(failure.reason), url, endpoint, company).catch(this.toasts.reportError);
    throw this.rejection(failure, isQuiet);
  }

  /**
   * Sends a change that the back office must confirm, and returns the fields of the reply. Rejects with an error that
   * the caller must show. A reply without a status counts as lost.
   */
  async perform<T extends object>(endpoint: Endpoint, payload: object): Promise<Partial<T & RelayReply>> {
    const reply = await this.call<T>(endpoint, payload, { suppressErrors: true });
    const { statusCode, statusMessage }: RelayReply = reply;
    if (statusCode === RelayResponseStatusCode.success) return reply;
    throw unsuccessful(reply, decipherErrorMessage(statusMessage));
  }

  /** Returns the back office's version, or null on failure. Never rejects, and shows errors only if told to. */
  async checkInstanceVersion({ suppressErrors = true }: CallOptions = {}): Promise<string | null> {
    try {
      const reply = await this.call<{ version: unknown }>(Endpoint.versionCheck, {}, { suppressErrors });
      const { statusCode, version } = reply;
      return statusCode === RelayResponseStatusCode.success ? versionFromReply(version) : null;
    } catch (error) {
      if (!(error instanceof UserFacingError)) this.toasts.reportError(error);
      return null;
    }
  }

  private rejection(failure: UserFacingError, isQuiet: boolean): Error {
    return isQuiet ? failure : this.toasts.reportAndWrap(failure);
  }

  private headers(endpoint: Endpoint, identity: Identity | null): Record<string, string> {
    const headers = { 'Content-Type': 'application/json' };
    if (endpoint === Endpoint.deviceActivation) return headers;
    return { ...headers, Authorization: `Bearer ${this.database.decryptToken(identity?.accessToken)}` };
  }

  private async withVersion(payload: { appVersion?: string }): Promise<object> {
    return { ...payload, appVersion: payload.appVersion || (await this.appVersion.read()) };
  }
}

function buildBaseUrl(identity: Identity | null): string {
  const channel = identity?.relayChannel;
  // The channel becomes part of the host name, and that host receives the token.
  return environment.relayAddress.replace('{channel}', Number.isInteger(channel) ? String(channel) : '0');
}

function pathTo(endpoint: Endpoint, payload: { includeButtons?: boolean }): string {
  const path = paths.get(endpoint) ?? `devicemessages/postonpremise/${endpoint}/`;
  return endpoint === Endpoint.sendTestNotification && payload.includeButtons ? `${path}?includeButtons=true` : path;
}
