import { inject, Service } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import { formatDocumentNumber } from '../../infrastructure/utils/back-office-texts';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { html } from '../../infrastructure/utils/html';
import type { Company } from '../account/company';
import { UserContexts } from '../account/user-context';
import { MarloLoaderService } from '../overlays/marlo-loader.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayService } from '../relay/marlo-relay.service';

/** The requests and user-facing names for the numbers of one kind of document. */
export interface NumberSeries {
  readonly name: string;
  readonly next: { readonly endpoint: Endpoint; readonly member: string };
  readonly release: { readonly endpoint: Endpoint; readonly member: string; readonly shortName: string };
  /** The action that has succeeded even if the number could not be released, such as "Changes Discarded". */
  readonly completed: string;
}

/** Reserves and releases document numbers in the back office. */
@Service()
export class DocumentNumbers {
  private readonly contexts = inject(UserContexts);
  private readonly relay = inject(MarloRelayService);
  private readonly loader = inject(MarloLoaderService);
  private readonly toasts = inject(MarloToastsService);

  /**
   * Reserves the next number. On failure, shows an error and returns null. If the user has left the page meanwhile,
   * releases the number and returns null. With `isOptional`, returns an empty string if the reply has no number.
   */
  async reserve(series: NumberSeries, company: Company, { isOptional = false } = {}): Promise<string | null> {
    const { name, next } = series;
    const { isSameUser, isSamePage } = this.contexts.capture();
    const reserve = async () => {
      const { [next.member]: number } = await this.call(next.endpoint, { companyId: company.id }, true);
      if (number) return formatDocumentNumber(number as string | number);
      return isOptional ? '' : null;
    };
    let reason = html``;
    const number = await this.loader.during(`Getting ${name} Number...`, reserve).catch((error: unknown) => {
      if (error instanceof UserFacingError) reason = html`<br /><br />${error.details}`;
      return null;
    });
    if (isSamePage()) {
      if (number === null)
        this.toasts.error('Something Went Wrong', html`We were unable to get the next ${name} number.${reason}`);
      return number;
    }
    if (number && isSameUser()) await this.giveBack(series, company, number);
    return null;
  }

  /** Releases a number without telling the user, who is busy with something else. A failure is in the error log. */
  private async giveBack({ release }: NumberSeries, company: Company, number: string): Promise<void> {
    const payload = { companyId: company.id, [release.member]: number };
    await this.relay
      .call(release.endpoint, payload, { suppressErrors: true })
      .catch((error: unknown) => console.error('The number could not be released', error));
  }

  /** Releases a reserved number and shows the result. Rejects if the request fails. */
  async release({ name, release, completed }: NumberSeries, company: Company, number: string): Promise<boolean> {
    const { rolledBack, statusMessage } = await this.loader.during(`Releasing ${release.shortName} Number...`, () =>
      this.call(release.endpoint, { companyId: company.id, [release.member]: number }),
    );
    const isReleased = rolledBack === true || rolledBack === 1;
    if (isReleased) {
      this.toasts.success('All Done!', `${name} Number released`);
    } else {
      const reason = statusMessage === 'account locked' ? 'Your account appears to be locked. ' : '';
      this.toasts.warning(`${completed}, But...`, `${reason}${name} number could not be released.`);
    }
    return isReleased;
  }

  /** Rejects if the reply is empty. */
  private async call(endpoint: Endpoint, payload: object, suppressErrors = false): Promise<Record<string, unknown>> {
    const reply = await this.relay.call<Record<string, unknown>>(endpoint, payload, { suppressErrors });
    if (!Object.keys(reply).length)
      throw new UserFacingError('Something Went Wrong', 'The server sent an empty reply.');
    return reply;
  }
}
