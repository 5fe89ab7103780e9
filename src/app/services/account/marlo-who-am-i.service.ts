import { inject, Service } from '@angular/core';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { MarloRelayService } from '../relay/marlo-relay.service';
import { Refusal, serverErrorDetails } from '../relay/relay-failure';
import type { WhoAmIReply } from './identity';
import { MarloIdentityService } from './marlo-identity.service';

/** Downloads the signed-in user's name and rights. */
@Service()
export class MarloWhoAmIService {
  private readonly identities = inject(MarloIdentityService);
  private readonly relay = inject(MarloRelayService);

  /** Stores the reply. The rights take effect at the next `init` of the identity. */
  async refresh(): Promise<void> {
    const reply = await this.relay.call<WhoAmIReply>(Endpoint.whoAmI);
    const isAccepted = reply.statusCode === RelayResponseStatusCode.success;
    if (!isAccepted || !(await this.identities.updateWhoAmIDetails(reply)))
      throw new Refusal('Server Error', serverErrorDetails(reply.statusMessage));
  }
}
