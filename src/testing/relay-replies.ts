import type { Provider } from '@angular/core';
import type { Endpoint } from '../app/infrastructure/enums/endpoint';
import { Http } from '../app/platform/http';

type Answer = (endpoint: Endpoint, body: Record<string, unknown>) => unknown;

/** Stands in for the relay and what is behind it: answers each message with a reply, or a promise of one. */
export function provideReplies(answer: Answer): Provider {
  const post = async (url: string, body: Record<string, unknown>) => {
    const endpoint = Number(/(\d+)\/$/.exec(url)![1]) as Endpoint;
    return { status: 200, headers: {}, data: JSON.stringify(await answer(endpoint, body)) };
  };
  return { provide: Http, useValue: { post } };
}
