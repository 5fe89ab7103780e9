import type { Provider } from '@angular/core';
import type { Endpoint } from '../app/infrastructure/enums/endpoint';
import { Http } from '../app/platform/http';

type Answer = (endpoint: Endpoint, body: Record<string, unknown>) => unknown;

/** Replaces the relay and the back office: `answer` returns the reply to each request, or a promise of it. */
export function provideReplies(answer: Answer): Provider {
  const post = async (url: string, body: Record<string, unknown>) => {
    const endpoint = Number(/(\d+)\/$/.exec(url)![1]) as Endpoint;
    return { status: 200, data: JSON.stringify(await answer(endpoint, body)) };
  };
  return { provide: Http, useValue: { post } };
}
