import { Service } from '@angular/core';
import { Capacitor, CapacitorHttp } from '@capacitor/core';
import { HttpStatusCode } from '../infrastructure/enums/relay';

export interface HttpReply {
  readonly status: number;
  /** The body: a text, or JSON that the phone has already parsed. */
  readonly data: string | object;
}

/** A failed request: the status is not 2xx, or undefined if there was no response. */
export class HttpFailure extends Error {
  constructor(
    readonly status: number | undefined,
    /** The body of the response. */
    readonly error: string,
  ) {
    super(error || 'The request failed');
  }
}

/** In milliseconds. */
const timeout = 120_000;

@Service()
export class Http {
  /** Sends a JSON body; rejects with an `HttpFailure`. */
  async post(url: string, body: object, headers: Record<string, string>): Promise<HttpReply> {
    const send = Capacitor.isNativePlatform() ? sendFromPhone : sendFromBrowser;
    // Serialised here, because phones would format some numbers differently.
    const reply = await send(url, JSON.stringify(body), headers).catch((error: unknown) => {
      throw new HttpFailure(isTimeout(error) ? HttpStatusCode.timeout : undefined, '');
    });
    const { status, data } = reply;
    if (status < 200 || status > 299)
      throw new HttpFailure(status, typeof data === 'string' ? data : JSON.stringify(data));
    return reply;
  }
}

/**
 * When a reused connection drops, Android silently sends the request again, and the server might execute it twice. So
 * each request gets a new connection.
 */
const connection: Record<string, string> = Capacitor.getPlatform() === 'android' ? { Connection: 'close' } : {};

async function sendFromPhone(url: string, data: string, headers: Record<string, string>): Promise<HttpReply> {
  const reply = await CapacitorHttp.post({
    url,
    data,
    headers: { ...headers, ...connection },
    responseType: 'text',
    connectTimeout: timeout, // on iOS the limit for the whole request
    readTimeout: timeout,
  });
  // JSON arrives parsed, whatever the `responseType`.
  return { status: reply.status, data: reply.data as string | object };
}

async function sendFromBrowser(url: string, body: string, headers: Record<string, string>): Promise<HttpReply> {
  const reply = await fetch(url, { method: 'POST', body, headers, signal: AbortSignal.timeout(timeout) });
  return { status: reply.status, data: await readText(reply) };
}

/** Decodes the body while it arrives: decoding many megabytes at once would block the UI. */
async function readText({ body }: Response): Promise<string> {
  const decoder = new TextDecoder();
  const reader = body?.getReader();
  let text = '';
  for (let part = await reader?.read(); part?.value; part = await reader?.read())
    text += decoder.decode(part.value, { stream: true });
  return text + decoder.decode();
}

/** Each platform reports time-outs differently. */
function isTimeout(error: unknown): boolean {
  const { name, code, message } = error as Partial<Record<'name' | 'code' | 'message', string>>;
  return /timeout|timed out/i.test(`${name} ${code} ${message}`);
}
