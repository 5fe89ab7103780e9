import { createReadStream, existsSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { versionArea } from './areas/version.ts';
import { type Office, openOffice } from './office.ts';
import { type Area, type ReceivedRequest, Refusal } from './relay.ts';

const areas: Area = { ...versionArea };

const contentTypes: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
};

export interface PracticeServer {
  /** Where the app and its relay answer. */
  readonly url: string;
  readonly office: Office;
  /** Everything the app has sent, in order. */
  readonly requests: ReceivedRequest[];
  close(): Promise<void>;
}

/** Serves the built app, and plays relay and back office under the same address. */
export async function startPracticeServer({ port = 0, app = 'dist/app/browser' } = {}): Promise<PracticeServer> {
  const office = openOffice();
  const requests: ReceivedRequest[] = [];

  const server = createServer((request, response) => {
    void (request.url!.startsWith('/relay/') ? answer(request, response) : serveFile(app, request.url!, response));
  });

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const received = await read(request);
    requests.push(received);
    const reply = replyTo(received, office);
    response.writeHead(200, { 'Content-Type': 'application/json' }).end(JSON.stringify(reply));
  }

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    office,
    requests,
    close: () =>
      new Promise(resolve => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}

async function read(request: IncomingMessage): Promise<ReceivedRequest> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  const code = /postonpremise\/(\d+)\/$/.exec(request.url!)?.[1];
  return {
    endpoint: Number(code ?? Endpoint.deviceActivation) as Endpoint,
    path: request.url!,
    headers: request.headers,
    body: JSON.parse(Buffer.concat(chunks).toString() || '{}') as Record<string, unknown>,
  };
}

function replyTo(request: ReceivedRequest, office: Office): object {
  const answerTo = areas[request.endpoint];
  if (!answerTo) return { DispatchCode: 2 };
  try {
    return { DispatchCode: 0, statusCode: 0, ...answerTo(request, office) };
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return { DispatchCode: 0, statusCode: error.statusCode, statusMessage: error.message };
  }
}

/** A path without an extension is one of the app's own routes. */
function serveFile(folder: string, url: string, response: ServerResponse): void {
  const path = normalize(decodeURIComponent(new URL(url, 'http://localhost').pathname));
  const file = join(folder, extname(path) ? path : 'index.html');
  if (!existsSync(file)) {
    response.writeHead(404).end();
    return;
  }
  response.writeHead(200, { 'Content-Type': contentTypes[extname(file)] ?? 'application/octet-stream' });
  createReadStream(file).pipe(response);
}
