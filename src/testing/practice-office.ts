import type { Provider } from '@angular/core';
import type { Office } from '../../back-office/office.ts';
import { findFaults, handle } from '../../back-office/relay.ts';
import { provideReplies } from './relay-replies';

/** Lets the practice back office answer its first user's requests. `faults` gets what is wrong with them. */
export function provideOffice(office: Office, faults: string[] = []): Provider {
  const { token } = office.signIn(office.users[0]!);
  const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' };
  return provideReplies((endpoint, body) => {
    const request = { endpoint, channel: office.relayChannel, method: 'POST', url: '', headers, body };
    faults.push(...findFaults(request, office));
    return JSON.parse(handle(request, office).body) as object;
  });
}
