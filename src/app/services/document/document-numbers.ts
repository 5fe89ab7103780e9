import { inject, Service } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { formatDocumentNumber } from '../../infrastructure/utils/back-office-texts';
import { UntoldError } from '../../infrastructure/utils/told-error';
import type { Company } from '../account/company';
import { MarloLoaderService } from '../overlays/marlo-loader.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayService } from '../relay/marlo-relay.service';
import type { RelayReply } from '../relay/relay-reply';

/** Numbers of one kind of document, in the words of its requests and of its users. */
export interface NumberSeries {
  readonly name: string;
  readonly next: { readonly endpoint: Endpoint; readonly member: string };
  readonly release: { readonly endpoint: Endpoint; readonly member: string; readonly saying: string };
  /** What has been done all the same when a number could not be given back. */
  readonly done: string;
}

/** The numbers that the back office gives to documents. */
@Service()
export class DocumentNumbers {
  private readonly relay = inject(MarloRelayService);
  private readonly loader = inject(MarloLoaderService);
  private readonly toasts = inject(MarloToastsService);

  /** Reserves the next number; null when it could not be had. The user has been told. */
  async reserve({ name, next }: NumberSeries, company: Company): Promise<string | null> {
    const reserve = async () => {
      const { [next.member]: number } = await this.call(next.endpoint, { companyId: company.id });
      return number ? formatDocumentNumber(number as string | number) : null;
    };
    const number = await this.loader.during(`Getting ${name} Number...`, reserve).catch(() => null);
    if (!number) this.toasts.error('Something Went Wrong', `We were unable to get the next ${name} number.`);
    return number;
  }

  /** Gives a reserved number back, and tells what has become of it. Rejects when the request failed. */
  async release({ name, release, done }: NumberSeries, company: Company, number: string): Promise<boolean> {
    const { rolledBack, statusMessage } = await this.loader.during(`Releasing ${release.saying} Number...`, () =>
      this.call(release.endpoint, { companyId: company.id, [release.member]: number }),
    );
    const isReleased = rolledBack === true || rolledBack === 1;
    if (isReleased) {
      this.toasts.success('All Done!', `${name} Number released`);
    } else {
      const reason = statusMessage === 'account locked' ? 'Your account appears to be locked. ' : '';
      this.toasts.warning(`${done}, But...`, `${reason}${name} number could not be released.`);
    }
    return isReleased;
  }

  /** A reply that cannot be read is a failure like any other. */
  private async call(endpoint: Endpoint, payload: object): Promise<RelayReply & Record<string, unknown>> {
    const { data } = await this.relay.call(endpoint, payload);
    if (!data) throw new UntoldError('Something Went Wrong', 'The reply was empty.');
    return JSON.parse(data) as RelayReply & Record<string, unknown>;
  }
}
