import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type PracticeServer, startPracticeServer } from '../../../../back-office/server.ts';
import { environment } from '../../../environments/environment';
import { a } from '../../../testing/records';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { seededRandom } from '../../../testing/seeded-random';
import { CrashingPhone } from '../../../testing/crashing-phone';
import { provideToasts } from '../../../testing/toasts';
import { DefaultCheckedStatus } from '../../infrastructure/enums/company-parameters';
import { OutboxMode } from '../../infrastructure/enums/documents';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { ContractType } from '../../infrastructure/enums/orders';
import { Network } from '../../platform/network';
import { Identity } from '../../services/account/identity';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { MarloAppService } from '../../services/app/marlo-app.service';
import type { SendResult } from '../../services/outbox/send-engine';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { Contract } from '../../services/reference/contract';
import { MarloContractService } from '../../services/reference/marlo-contract.service';
import { Delivery, DeliveryLine } from '../deliveries/delivery/delivery';
import type { DeliveryDocuments } from '../deliveries/delivery/delivery-documents';
import { DeliveryStore } from '../deliveries/delivery/delivery-store';
import { PlantOffHireStore } from '../plant-off-hire/off-hire/plant-off-hire-store';
import { PurchaseOrder, PurchaseOrderLine } from '../purchase-orders/order/purchase-order';
import { PurchaseOrderStore } from '../purchase-orders/order/purchase-order-store';
import { OutboxActions } from './outbox-actions';
import { OutboxLists } from './outbox-lists';

const lives = 80;
const relayAddress = environment.relayAddress;
const folder = mkdtempSync(join(tmpdir(), 'outbox-'));
const phone = new CrashingPhone(join(folder, 'phone.db'));
let server: PracticeServer;

beforeAll(async () => {
  server = await startPracticeServer();
  environment.relayAddress = server.url + relayAddress;
  vi.spyOn(console, 'error').mockReturnValue();
});

afterAll(async () => {
  await server.close();
  environment.relayAddress = relayAddress;
  rmSync(folder, { recursive: true });
});

/** Restarts the app, with a user who confirms every question. */
async function startApp(isNew = false) {
  TestBed.resetTestingModule();
  const connection = { isUp: true };
  const quiet = () => undefined;
  const report = vi.fn<(modal: { componentProps: { results: SendResult[] } }) => unknown>(() => ({ present: quiet }));
  TestBed.configureTestingModule({
    providers: [
      phone.startAnew(),
      OutboxActions,
      OutboxLists,
      { provide: Network, useValue: { isConnected: () => Promise.resolve(connection.isUp) } },
      { provide: NavController, useValue: { navigateForward: quiet } },
      { provide: MarloModalService, useValue: { create: report } },
      provideToasts({
        success: quiet,
        error: quiet,
        warning: quiet,
        info: quiet,
        hint: quiet,
        close: () => Promise.resolve(),
      }),
      {
        provide: MarloLoaderService,
        useValue: { during: (_: string, work: (say: () => void) => unknown) => work(quiet) },
      },
      {
        provide: MarloAlertService,
        useValue: {
          ask: () => Promise.resolve(true),
          tellWithCopyButton: quiet,
          choose: ({ choices }: { choices: { value: unknown }[] }) => choices.map(({ value }) => value),
        },
      },
    ],
  });
  if (isNew) await setUpPhone();
  await TestBed.inject(MarloAppService).init();
  await TestBed.inject(MarloIdentityService).init();
  return {
    connection,
    actions: TestBed.inject(OutboxActions),
    lists: TestBed.inject(OutboxLists),
    reasons: () => report.mock.calls.flatMap(([{ componentProps }]) => componentProps.results.map(reasonOf)),
  };
}
type App = Awaited<ReturnType<typeof startApp>>;

function reasonOf({ outcome }: SendResult): string {
  return outcome.isSent ? '' : String(outcome.reason);
}

/** Signs Sarah in on a new phone, with the company settings of the practice back office. */
async function setUpPhone(): Promise<void> {
  const database = await openAppDatabase();
  await openCompanies({
    purchaseOrderAuthLimit: 5000,
    defaultPurchaseOrderCheckedStatus: DefaultCheckedStatus.no,
    generatePurchaseOrderNumbers: true,
  });
  await TestBed.inject(MarloAppService).saveAppSettings();
  const { token, user } = server.office.signIn(server.office.users[0]!);
  await TestBed.inject(MarloIdentityService).save(
    Object.assign(new Identity(), {
      accessToken: database.encryptToken(token),
      userId: user.id,
      relayChannel: server.office.relayChannel,
      instanceVersion: server.office.version,
      purchaseOrdersEnabled: true,
      purchaseDeliveriesEnabled: true,
    }),
  );
  const contract = { uuid: 'contract', contractNumber: '1042', contractType: ContractType.quoted };
  await TestBed.inject(MarloContractService).saveOne(Object.assign(new Contract(), contract));
}

async function raiseOrder(purchaseOrderNumber: string, contractId: string): Promise<void> {
  const charged = { contractId, contractNumber: '1042', contractType: ContractType.quoted, variationNumber: 0 };
  const line = Object.assign(new PurchaseOrderLine(), charged, {
    itemReference: 'BLOCK',
    quantity: 10,
    price: 14.2,
    netTotal: 142,
    vatCode: 1,
    vatAmount: 28.4,
    grossTotal: 170.4,
  });
  const header = { ...charged, companyUuid: companyUuid(), purchaseOrderNumber, supplierId: '501' };
  const order = a(PurchaseOrder, { ...header, allLines: [line] });
  await TestBed.inject(PurchaseOrderStore).saveOne(order);
}

const companyUuid = () => TestBed.inject(MarloAppService).appSettings().selectedCompanyUuid!;

/** Saves a delivery for an order, or if `goesBack` an off-hire for a little of the plant on hire. */
async function recordDelivery(uuid: string, goesBack: boolean): Promise<void> {
  const { purchaseOrders, plantOnHire } = server.office.booksOf(1);
  const plant = plantOnHire.find(({ deliveryNumber }) => deliveryNumber === 'AH-20502')!;
  const order = purchaseOrders[0]!;
  const line = goesBack
    ? { id: String(plant.details[0]!.id), itemHireEndQuantity: 0.01 }
    : { poId: String(order.id), poLineId: String(order.details[0]!.id), quantityDeliveredThis: 1 };
  await TestBed.inject<DeliveryDocuments>(goesBack ? PlantOffHireStore : DeliveryStore).saveOne(
    a(Delivery, {
      ...{ uuid, companyUuid: companyUuid(), deliveryNumber: uuid, deliveryDate: '2030-05-01' },
      ...(goesBack ? { id: String(plant.id), _isOffHirePlant: true } : { poNumber: order.poNumber }),
      details: [a(DeliveryLine, { deliveryUuid: uuid, ...line })],
    }),
  );
}

/** The numbers of all orders on the device, and the keys of all deliveries. */
async function storedOnDevice(): Promise<string[]> {
  const orders = await TestBed.inject(PurchaseOrderStore).getAll();
  const arrived = await TestBed.inject(DeliveryStore).getAll();
  const goneBack = await TestBed.inject(PlantOffHireStore).getAll();
  return [...orders.map(order => order.purchaseOrderNumber), ...[...arrived, ...goneBack].map(({ uuid }) => uuid)];
}

/** Does what the error message advises: moves orders that the back office already has to Sent Items. */
async function moveAcceptedOrders({ actions, lists, reasons }: App): Promise<void> {
  const known = reasons().flatMap(reason => /Order (\d+) already exists/.exec(reason)?.[1] ?? []);
  for (const { kind, items } of lists.available()) {
    for (const { document, heading } of items) if (known.includes(heading!)) await actions.move(kind, document);
  }
}

const countIn = (lists: OutboxLists) => lists.available().reduce((count, { items }) => count + items.length, 0);

/** Does at random one of the things that a user can do in the outbox. */
function actAtRandom({ actions, lists }: App, roll: (sides: number) => number): void {
  const { kind, items } = lists.available()[roll(3)] ?? {};
  const document = items?.[roll(items.length || 1)]?.document;
  const randomActions = [
    () => actions.sendAll(),
    () => actions.clear(),
    () => lists.load(),
    () => lists.show(roll(2) ? OutboxMode.sentItems : OutboxMode.outbox),
    ...(kind && document
      ? [
          () => actions.sendOne(kind, document),
          () => actions.deleteOne(kind, document),
          () => actions.move(kind, document),
          () => actions.open(kind, document),
        ]
      : []),
  ];
  void randomActions[roll(randomActions.length)]!();
}

/** Taps buttons before their list has been loaded. */
async function tapBeforeLoaded({ actions, lists }: App): Promise<void> {
  await lists.load();
  const sentItems = lists.show(OutboxMode.sentItems);
  await actions.clear();
  await sentItems;
  const outbox = lists.show(OutboxMode.outbox);
  await actions.sendAll();
  await outbox;
}

/** Usually disturbs the next send: the connection drops, or the app is killed. */
function disturb({ connection, lists }: App, roll: (sides: number) => number): void {
  const fate = roll(10);
  connection.isUp = fate !== 0;
  const next = () => server.next(roll(2) ? Endpoint.sendPurchaseOrderOutbox : Endpoint.sendDeliveryOutbox);
  if (fate === 1) next().fail(503);
  else if (fate < 4 && fate) next().cut((['before', 'during', 'after'] as const)[roll(3)]!);
  else if (fate > 6) phone.killAfter(roll(30 + 3 * countIn(lists)));
}

interface Request {
  purchaseOrders?: { purchaseOrderNumber: string }[];
  deliveries?: { uuid: string }[];
}
const namesIn = ({ purchaseOrders = [], deliveries = [] }: Request) => [
  ...purchaseOrders.map(order => order.purchaseOrderNumber),
  ...deliveries.map(({ uuid }) => uuid),
];

it('never loses documents or resends accepted ones, wherever the connection drops or the app is killed', async () => {
  const roll = seededRandom(11);
  const { purchaseOrders, deliveries } = server.office.booksOf(1);
  const [delivered] = purchaseOrders.splice(0); // only this order is needed, for its deliveries
  purchaseOrders.push(delivered!);
  const inOffice = () => [
    ...purchaseOrders.slice(1).map(order => order.poNumber),
    ...deliveries.map(({ uuid }) => uuid),
  ];
  const raised: string[] = [];

  // When the app learns that a document was accepted, it must store that before doing anything else.
  const heard = new Set<string>();
  const known = new Set<string>();
  const sentAgain: string[] = [];
  const learn = () => heard.forEach(name => known.add(name));
  phone.onWritten = learn;
  phone.onRequest = request => {
    learn();
    sentAgain.push(...namesIn(request).filter(name => known.has(name)));
  };
  phone.onReply = (request, reply) => {
    const { statusCode } = JSON.parse(reply) as { statusCode: number };
    if (statusCode !== 0) return;
    namesIn(request).forEach(name => heard.add(name));
    if (!roll(4)) phone.killAfter(roll(8)); // the most critical moment
  };

  for (let life = 0; life < lives; life++) {
    heard.clear();
    const app = await startApp(life === 0);
    const safe = new Set([...(await storedOnDevice()), ...inOffice()]);
    expect(raised.filter(name => !safe.has(name))).toEqual([]);

    for (let i = roll(3); i >= 0; i--) {
      raised.push(String(5000 + raised.length).padStart(10, '0'));
      const kind = roll(4);
      if (kind < 2) await recordDelivery(raised.at(-1)!, kind === 1);
      else await raiseOrder(raised.at(-1)!, roll(4) ? 'unknown' : 'contract');
    }
    const survives = await Promise.race([tapBeforeLoaded(app).then(() => true), phone.death]).catch(() => false);
    if (!survives) continue;
    disturb(app, roll);
    let patience = roll(6);
    phone.onStep = () => {
      if (patience > 0 && !roll(3)) {
        patience--;
        actAtRandom(app, roll);
      }
    };
    await Promise.race([app.actions.sendAll().then(learn), phone.death]).catch(() => undefined);
    phone.onStep = undefined;
    await Promise.race([moveAcceptedOrders(app), phone.death]).catch(() => undefined);
  }

  phone.onReply = undefined;
  const app = await startApp();
  await app.lists.load();
  while (countIn(app.lists)) {
    await app.actions.sendAll();
    await moveAcceptedOrders(app);
  }
  // A delivery whose reply was lost is sent again. The back office recognises it by its key.
  expect([...new Set(inOffice())].toSorted()).toEqual(raised);
  expect(sentAgain).toEqual([]);
  expect(server.faults).toEqual([]);
});
