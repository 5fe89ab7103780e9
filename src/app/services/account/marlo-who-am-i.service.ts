import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { MarloRelayService } from '../relay/marlo-relay.service';
import { refusalToUser } from '../relay/relay-failure';
import { fieldsOf } from '../relay/relay-reply';
import type { WhoAmIReply } from './identity';
import { MarloIdentityService } from './marlo-identity.service';

/** Asks the back office whom it knows the signed-in user as, and what that user may do. */
@Service()
export class MarloWhoAmIService {
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);
  private readonly toasts = inject(MarloToastsService);

  /**
   * Stores what the back office says; the rights count from the next `init` of the identity on. False when it refuses or
   * leaves the user's settings out. The user has been told of that, and when this rejects.
   */
  async refresh(): Promise<boolean> {
    const askedBy = this.identities.identity();
    const reply = fieldsOf<WhoAmIReply>(await this.relay.call(Endpoint.whoAmI));
    const isAccepted = reply.statusCode === RelayResponseStatusCode.success;
    if (isAccepted && (await this.identities.updateWhoAmIDetails(reply, askedBy))) return true;
    // An answer for somebody who has left meanwhile concerns nobody.
    if (this.identities.identity()?.accessToken === askedBy?.accessToken)
      this.toasts.error('Server Error', refusalToUser(reply.statusMessage));
    return false;
  }
}
