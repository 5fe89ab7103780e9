import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { setTimeout as wait } from 'node:timers/promises';
import type { Endpoint } from '../src/app/infrastructure/enums/endpoint.ts';
import { DispatchCode, HttpStatusCode } from '../src/app/infrastructure/enums/relay.ts';
import { serveFile } from './files.ts';
import { NextReply, type Reply } from './next-reply.ts';
import { Office } from './office.ts';
import { findFaults, handle, readAddress, type ReceivedRequest } from './relay.ts';

/**
 * Serves the built app, and simulates relay and back office at the same address. Each instance has its own data.
 *
 *     server.next(Endpoint.whoAmI).refuse('Your account is locked');
 *     server.next(Endpoint.getCompanies).delay(500).cut('after');
 */
export class PracticeServer {
  readonly office = new Office();
  /** Everything the app has sent, in order of arrival. */
  readonly requests: ReceivedRequest[] = [];
  /** Invalid requests from the app, and exceptions in this server. A journey that ends with any has failed. */
  readonly faults: string[] = [];
  private readonly plans: { endpoint: Endpoint; reply: NextReply }[] = [];
  private readonly app: string;
  private readonly http = createServer((request, response) => void this.respond(request, response));

  constructor(app: string) {
    this.app = app;
  }

  /** The app's address; the relay's starts with it. */
  get url(): string {
    return `http://127.0.0.1:${(this.http.address() as AddressInfo).port}`;
  }

  /** Overrides the reply to the next message to an endpoint. Several overrides are used one after the other. */
  next(endpoint: Endpoint): NextReply {
    const reply = new NextReply();
    this.plans.push({ endpoint, reply });
    return reply;
  }

  /** The messages of one kind received so far. */
  received(endpoint: Endpoint): ReceivedRequest[] {
    return this.requests.filter(request => request.endpoint === endpoint);
  }

  open(port: number): Promise<void> {
    return new Promise((resolve, reject) => {
      this.http.once('error', reject).listen(port, '127.0.0.1', resolve);
    });
  }

  close(): Promise<void> {
    return new Promise(resolve => {
      this.http.close(() => resolve());
      this.http.closeAllConnections();
    });
  }

  private async respond(request: IncomingMessage, response: ServerResponse): Promise<void> {
    try {
      if (request.url!.startsWith('/relay/')) await this.answer(request, response);
      else if (request.url!.startsWith('/push/'))
        this.office.push.listen(request.url!.slice('/push/'.length), response);
      else await serveFile(this.app, request.url!, response);
    } catch (error) {
      if (request.socket.destroyed) return; // The page has been closed.
      this.faults.push((error as Error).stack!);
      send(response, {
        status: HttpStatusCode.ok,
        body: JSON.stringify({ DispatchCode: DispatchCode.fatalException }),
      });
    }
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = request.url!;
    const address = readAddress(url);
    if (!address) {
      this.faults.push(`The relay has no address ${url}`);
      response.writeHead(404).end();
      return;
    }
    const content = await text(request);
    const { method = '', headers } = request;
    const received = { ...address, method, url, headers, body: JSON.parse(content) as Record<string, unknown> };
    this.requests.push(received);
    this.faults.push(...findFaults(received, this.office));

    const plan = this.takePlan(address.endpoint);
    await (typeof plan?.until === 'number' ? wait(plan.until) : plan?.until);
    if (plan?.cutOff === 'before') return send(response, blankReply, true);
    const reply = plan?.reply ?? handle(received, this.office);
    send(response, plan?.cutOff === 'after' ? blankReply : reply, !!plan?.cutOff);
  }

  private takePlan(endpoint: Endpoint): NextReply | undefined {
    const index = this.plans.findIndex(plan => plan.endpoint === endpoint);
    return index < 0 ? undefined : this.plans.splice(index, 1)[0]!.reply;
  }
}

/** Sent before the connection is cut: a browser that receives no headers would retry the request by itself. */
const blankReply: Reply = { status: HttpStatusCode.ok, body: '  ' };

/** Uses any free port by default. */
export async function startPracticeServer({ port = 0, app = 'dist/app/browser' } = {}): Promise<PracticeServer> {
  const server = new PracticeServer(app);
  await server.open(port);
  return server;
}

function send(response: ServerResponse, { status, body }: Reply, breakOff = false): void {
  const content = Buffer.from(body);
  response.writeHead(status, { 'Content-Type': 'application/json', 'Content-Length': content.length });
  if (breakOff) response.write(content.subarray(0, content.length / 2), () => response.destroy());
  else response.end(content);
}
