import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../../infrastructure/enums/relay';
import { removeBrimleyErrorFormatting } from '../../../infrastructure/utils/back-office-texts';
import type { Html } from '../../../infrastructure/utils/html';
import { UntoldError } from '../../../infrastructure/utils/told-error';
import { MarloPlainToastService } from '../../../services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { fieldsOf, type RelayReply } from '../../../services/relay/relay-reply';

interface ItemPlace {
  readonly companyId: number;
  /** Of the newest of the item's siblings. */
  readonly prevItemRef: string;
  readonly currentTreeLevel: number;
  readonly parentItemRef: string;
}

/** The references that the back office suggests for new items. The user can do without one: failures are told by the way. */
@Service()
export class NextItemRefs {
  private readonly plainToasts = inject(MarloPlainToastService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  /** The empty text when there is none. */
  async getNext(place: ItemPlace): Promise<string> {
    try {
      const answer = await this.relay.call(Endpoint.getNextTaskItemRef, place, { suppressErrors: true });
      const { statusCode, statusMessage, nextItemRef } = fieldsOf<RelayReply & { nextItemRef: string }>(answer);
      if (statusCode === RelayResponseStatusCode.success && nextItemRef) return String(nextItemRef);
      await this.tell(this.relay.decipherErrorMessage(statusMessage, true), 5000);
    } catch (error) {
      if (error instanceof UntoldError) await this.tell(removeBrimleyErrorFormatting(String(error.reason)), 4000);
      else this.toasts.unlessTold(error);
    }
    return '';
  }

  private tell(message: Html | string, duration: number): Promise<void> {
    return this.plainToasts.show(message, { header: "Couldn't get Item Ref", duration });
  }
}
