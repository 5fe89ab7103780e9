import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { provideToasts } from '../../../testing/toasts';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { ReportedError } from '../../infrastructure/utils/errors';
import type { Html } from '../../infrastructure/utils/html';
import { MarloCompanyService } from '../../services/account/marlo-company.service';
import type { StoredDocument } from '../../services/document/document-store';
import * as families from '../../services/outbox/document-families';
import { DocumentKind, mayHaveArrived, type OutboxItem } from '../../services/outbox/document-kind';
import { UnconfirmedDocuments } from '../../services/outbox/unconfirmed-documents';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloRelayService } from '../../services/relay/marlo-relay.service';
import { documentKinds } from './document-kinds';
import { OutboxActions } from './outbox-actions';
import { OutboxErrorPage } from './outbox-error.page';
import { OutboxLists } from './outbox-lists';
import { OutboxPage } from './outbox.page';

/** A minimal kind of document. */
class PaperKind extends DocumentKind {
  override isAvailable = () => true;
  readonly endpoint = Endpoint.sendDeliveryOutbox;
  readonly marked: string[] = [];
  protected readonly store = {
    deleteAll: () => Promise.resolve(),
    move: () => Promise.resolve(),
    markSent: (uuids: readonly string[]) => Promise.resolve(void this.marked.push(...uuids)),
  };

  constructor(
    readonly family: families.DocumentFamily,
    private readonly items: Partial<OutboxItem>[],
  ) {
    super();
  }

  list = (sent: boolean) =>
    Promise.resolve(
      this.items
        .map((item, i) => {
          const uuid = `${this.family.name} ${i}`;
          return { document: { uuid, _hasBeenSent: sent, _isDirty: false, _wasMovedManually: false }, ...item };
        })
        .filter(({ document }) => this.marked.includes(document.uuid) === sent),
    );
  open = () => Promise.resolve();
  createRequest = (documents: readonly StoredDocument[]) =>
    Promise.resolve({ papers: documents.map(({ uuid }) => uuid) });
}

const call = vi.fn<(endpoint: Endpoint, request: { papers: string[] }) => Promise<object>>();
const ask = vi.fn<(header: string, question: Html) => Promise<boolean>>();
const choose =
  vi.fn<
    (question: { message: Html; choices: { value: unknown; label: string; isTicked: boolean }[] }) => Promise<unknown[]>
  >();
const present = vi.fn<(modal: { componentProps: object }) => Promise<{ present: () => void }>>();
const success = vi.fn<(title: string) => void>();
const warning = vi.fn();
const error = vi.fn();
const said: string[] = [];
let page: ComponentFixture<OutboxPage>;
let actions: OutboxActions;
let lists: OutboxLists;

beforeEach(async () => {
  const during = (message: unknown, work: (say: (next: unknown) => void) => unknown) => {
    said.splice(0, Infinity, String(message));
    return work(next => said.push(String(next)));
  };
  present.mockReset().mockResolvedValue({ present: () => undefined });
  for (const mock of [success, warning, error, call]) mock.mockReset();
  ask.mockReset().mockResolvedValue(true);
  choose.mockReset().mockImplementation(({ choices }) => Promise.resolve(choices.map(({ value }) => value)));
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: MarloAlertService, useValue: { ask, choose } },
      { provide: MarloLoaderService, useValue: { during } },
      { provide: MarloModalService, useValue: { create: present } },
      provideToasts({ success, warning, error, close: () => Promise.resolve() }),
      { provide: MarloRelayService, useValue: { call } },
      {
        provide: documentKinds,
        useFactory: () => [
          new PaperKind(families.deliveries, [
            {
              facts: [
                ['Delivery', 'DN1'],
                ['Supplier', 'CALDERAG'],
              ],
            },
          ]),
          new PaperKind(families.plantOffHires, []),
          new PaperKind(families.timeSheets, [{ heading: 'Week 7' }]),
          new PaperKind(families.purchaseOrders, [{ heading: '0000000815', lines: ['Calder'], date: '27/03/2026' }]),
        ],
      },
    ],
  });
  await openAppDatabase();
  await openCompanies();
  page = TestBed.createComponent(OutboxPage);
  actions = page.debugElement.injector.get(OutboxActions);
  lists = page.debugElement.injector.get(OutboxLists);
  await lists.load();
  await page.whenStable();
});

const textsOf = (fixture: ComponentFixture<unknown>, selector: string) =>
  [...(fixture.nativeElement as Element).querySelectorAll(selector)].map(({ textContent }) =>
    textContent.replace(/\s+/g, ' ').trim(),
  );

it('lists the kinds of document in a fixed order, each with its own details', async () => {
  const shown = () => textsOf(page, 'ion-item-divider, ion-item, .nothing-here');
  expect(shown()).toEqual([
    ...['Deliveries', 'DeliveryDN1SupplierCALDERAG', 'Plant Off-Hires', 'No Plant Off-Hires in Outbox'],
    ...['Time Sheets', 'Week 7', 'Purchase Orders', '0000000815Calder27/03/2026'],
  ]);
  expect(lists.filterOptions().map(({ value, description }) => [value, description])).toEqual([
    ...[
      [0, 'Deliveries (1)'],
      [3, 'Plant Off-Hires (0)'],
      [1, 'Time Sheets (1)'],
      [2, 'Purchase Orders (1)'],
    ],
    [99, 'All (3)'],
  ]);
  lists.filter.set(TabsMode.timeSheets);
  await page.whenStable();
  expect(shown()).toEqual(['Week 7']);
});

it('sends one kind after the other even if one fails, and reports all results', async () => {
  call.mockImplementation((_, { papers }) =>
    Promise.resolve(papers[0] === 'Time Sheet 0' ? { statusMessage: '<No>' } : { statusCode: 0 }),
  );
  lists.filter.set(TabsMode.deliveries);
  await actions.sendAll();
  expect(choose.mock.calls[0]![0].choices.map(({ label, isTicked }) => [label, isTicked])).toEqual([
    ...[
      ['Deliveries (1)', true],
      ['Plant Off-Hires (0)', false],
      ['Time Sheets (1)', false],
    ],
    ['Purchase Orders (1)', false],
  ]);
  expect(call.mock.calls.map(([, { papers }]) => papers)).toEqual([
    ['Delivery 0'],
    ['Time Sheet 0'],
    ['Purchase Order 0'],
  ]);
  const progress = said.map(message => message.replace(/<[^>]+>/g, ''));
  expect(progress[0]).toBe('Sending: Deliveries Time Sheets Purchase Orders');
  expect(progress.at(-1)).toBe('Sending:✓ Deliveries✗ Time Sheets✓ Purchase Orders');

  const report = TestBed.createComponent(OutboxErrorPage);
  for (const [name, value] of Object.entries(present.mock.calls[0]![0].componentProps))
    report.componentRef.setInput(name, value);
  await report.whenStable();
  expect(textsOf(report, 'ion-item-divider, ion-item').slice(1)).toEqual([
    ...['Deliveries', 'Sent successfully!'],
    ...['Time Sheets', 'The request failed because: <No>', 'Purchase Orders', 'Sent successfully!'],
  ]);

  call.mockResolvedValue({ statusCode: 0 });
  await actions.sendAll();
  expect(success).toHaveBeenCalledWith('All Sent Successfully');
  expect(lists.available().flatMap(({ items }) => items)).toEqual([]);
});

it('sends nothing if the company has changed while the user was asked', async () => {
  choose.mockImplementation(({ choices }) => {
    TestBed.inject(MarloCompanyService).setCurrentCompanyById(2);
    return Promise.resolve(choices.map(({ value }) => value));
  });
  await actions.sendAll();
  expect(call).not.toHaveBeenCalled();
  expect(warning).toHaveBeenCalledExactlyOnceWith('Nothing Was Sent', expect.anything());
});

it('sends as soon as the lists have loaded, but never what is in Sent Items', async () => {
  call.mockResolvedValue({ statusCode: 0 });
  void lists.load();
  const sending = actions.sendAll();
  await lists.show(OutboxMode.sentItems);
  await sending;
  expect(call).not.toHaveBeenCalled();
  void lists.show(OutboxMode.outbox);
  await actions.sendAll();
  expect(call).toHaveBeenCalled();
});

it('sends documents with changes that were stored after they had been listed', async () => {
  const { kind, items } = lists.available()[0]!;
  const { document } = items[0]!;
  const changed = { ...document, _wasMovedManually: true };
  vi.spyOn(kind, 'list').mockResolvedValue([{ document: changed }]);
  call.mockResolvedValue({ statusCode: 0 });
  const createRequest = vi.spyOn(kind, 'createRequest');
  await actions.sendOne(kind, document);
  expect(createRequest.mock.lastCall![0]).toEqual([changed]);
});

it('removes a document from the list if it turns out to be gone when the user sends it', async () => {
  const { kind, items } = lists.available()[0]!;
  vi.spyOn(kind, 'list').mockResolvedValue([]);
  await actions.sendOne(kind, items[0]!.document);
  expect(lists.available()[0]!.items).toEqual([]);
});

it('does not call Sent Items empty if the user may not clear what is listed there', async () => {
  for (const { kind, items } of lists.available()) vi.spyOn(kind, 'mayBeCleared').mockReturnValue(!items.length);
  await actions.clear();
  expect(choose.mock.lastCall![0].choices).toMatchObject([{ label: 'Plant Off-Hires (0)', isDisabled: true }]);
});

describe('a document that may have arrived', () => {
  const delivery = () => lists.available()[0]!;
  const send = () => actions.sendOne(delivery().kind, delivery().items[0]!.document);
  const isMarked = () => delivery().items[0]?.remarks?.includes(mayHaveArrived) ?? false;

  it('is marked after an empty reply, until it is sent', async () => {
    call.mockResolvedValue({});
    await send();
    expect(isMarked()).toBe(true);
    expect(error).toHaveBeenCalledExactlyOnceWith(expect.anything(), expect.objectContaining({}));
    expect(String(error.mock.calls[0]![1])).toContain('may have arrived all the same');

    call.mockRejectedValue(new ReportedError('No network connection'));
    await send();
    expect(isMarked()).toBe(true);
    call.mockResolvedValue({ statusCode: 0 });
    await send();
    expect(delivery().items).toEqual([]);
    expect(await TestBed.inject(UnconfirmedDocuments).getAll()).toEqual(new Set());
  });

  it('is marked when the phone has closed the app meanwhile, until it is moved', async () => {
    call.mockReturnValue(new Promise(() => undefined));
    void send();
    await vi.waitFor(() => expect(call).toHaveBeenCalled());
    await lists.load();
    expect(isMarked()).toBe(true);
  });

  it('is pointed out before all documents are sent', async () => {
    choose.mockResolvedValue([]);
    const isWarned = async () => {
      await actions.sendAll();
      return String(choose.mock.lastCall![0].message).includes('may have arrived already');
    };
    expect(await isWarned()).toBe(false);
    call.mockResolvedValue({});
    await send();
    expect(await isWarned()).toBe(true);
  });

  it('is not marked if the back office refuses it', async () => {
    call.mockResolvedValue({ statusCode: 3 });
    await send();
    expect(isMarked()).toBe(false);
  });
});

it.each([
  { emailStates: null, failed: [] },
  { emailStates: [{ purchaseOrderNumber: '815', success: true }, null], failed: ['Email failed to send'] },
  { emailStates: 'odd', failed: ['Email failed to send'] },
  { emailStates: [{ purchaseOrderNumber: '815' }], failed: ['Email failed to send for P/O 815'] },
])('reports orders as sent when the e-mails are $emailStates', async ({ emailStates, failed }) => {
  call.mockResolvedValue({ statusCode: 0, emailStates });
  choose.mockImplementation(({ choices }) => Promise.resolve([choices.at(-1)!.value]));
  await actions.sendAll();
  expect(present).toHaveBeenCalledTimes(failed.length);
  if (!failed.length) return;
  const report = TestBed.createComponent(OutboxErrorPage);
  for (const [name, value] of Object.entries(present.mock.calls[0]![0].componentProps))
    report.componentRef.setInput(name, value);
  await report.whenStable();
  expect(textsOf(report, 'ion-item').slice(1)).toEqual(['Sent successfully!', ...failed]);
});

it('uses the texts of each kind in its questions', async () => {
  const [delivery, , timeSheet] = lists.available().map(({ kind, items }) => [kind, items[0]?.document] as const);
  await actions.deleteOne(...(timeSheet as [DocumentKind, StoredDocument]));
  await actions.move(...(delivery as [DocumentKind, StoredDocument]));
  const asked = ask.mock.calls.map(([header, question]) => [header, String(question).replace(/\s+/g, ' ')]);
  expect(asked).toEqual([
    [
      'Delete Time Sheet?',
      '<strong>This Time Sheet has not yet been sent to Brimley!</strong><br /><br />Are you sure you want to delete this Time Sheet?',
    ],
    [
      'Move to Sent Items',
      'Are you sure you want to move this to Sent Items?<br /><br />This will perform any re-calculations of any relevant totals, as if the item had been sent successfully.',
    ],
  ]);
});
