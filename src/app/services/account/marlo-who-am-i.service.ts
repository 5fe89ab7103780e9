import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayService } from '../relay/marlo-relay.service';
import { serverErrorDetails } from '../relay/relay-failure';
import type { WhoAmIReply } from './identity';
import { MarloIdentityService } from './marlo-identity.service';

/** Downloads the signed-in user's name and rights. */
@Service()
export class MarloWhoAmIService {
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  /**
   * Stores the reply. The rights take effect at the next `init` of the identity. Returns false if the back office
   * refuses or sends no settings. Failures have been shown to the user.
   */
  async refresh(): Promise<boolean> {
    const reply = await this.relay.call<WhoAmIReply>(Endpoint.whoAmI);
    const isAccepted = reply.statusCode === RelayResponseStatusCode.success;
    if (isAccepted && (await this.identities.updateWhoAmIDetails(reply))) return true;
    this.toasts.error('Server Error', serverErrorDetails(reply.statusMessage));
    return false;
  }
}
