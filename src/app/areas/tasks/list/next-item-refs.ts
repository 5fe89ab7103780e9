import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../../infrastructure/enums/relay';
import type { Html } from '../../../infrastructure/utils/html';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { decipherErrorMessage } from '../../../services/relay/relay-failure';

interface ItemPlace {
  readonly companyId: number;
  /** The reference of the sibling added last. */
  readonly prevItemRef: string;
  readonly currentTreeLevel: number;
  readonly parentItemRef: string;
}

/** Asks the back office for references for new items. They are optional, so failures only show a plain toast. */
@Service()
export class NextItemRefs {
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  /** Returns '' if there is no suggestion. */
  async getNext(place: ItemPlace): Promise<string> {
    try {
      const { statusCode, statusMessage, nextItemRef } = await this.relay.call<{ nextItemRef: string }>(
        Endpoint.getNextTaskItemRef,
        place,
        { suppressErrors: true },
      );
      if (statusCode === RelayResponseStatusCode.success) return String(nextItemRef ?? '');
      await this.tell(decipherErrorMessage(statusMessage, true), 5000);
    } catch (error) {
      if (error instanceof UserFacingError) await this.tell(error.details ?? error.title, 4000);
      else this.toasts.reportError(error);
    }
    return '';
  }

  private tell(message: Html | string, duration: number): Promise<void> {
    return this.plainToasts.show(message, { header: "Couldn't get Item Ref", duration });
  }
}
