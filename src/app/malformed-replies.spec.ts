import { Service, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { isDeepStrictEqual } from 'node:util';
import { type PracticeServer, startPracticeServer } from '../../back-office/server.ts';
import { environment } from '../environments/environment';
import { openAppDatabase, openCompanies } from '../testing/app-database';
import { provideMemoryDatabase } from '../testing/memory-database';
import { provideToasts } from '../testing/toasts';
import { CompanySelectPage } from './areas/account/company-select.page';
import { MarloApprovalFilesService } from './areas/approvals/attachments/marlo-approval-files.service';
import { ApprovalStore } from './areas/approvals/document/approval-store';
import { MarloContractEnquiryService } from './areas/contract-enquiries/enquiry/marlo-contract-enquiry.service';
import { MarloDeliveryOrderService } from './areas/deliveries/orders/marlo-delivery-order.service';
import { DiaryStore } from './areas/diary/entry/diary-store';
import { MarloOpportunitiesDataService } from './areas/opportunities/opportunity/marlo-opportunities-data.service';
import { OnHireStore } from './areas/plant-off-hire/on-hire/on-hire-store';
import { PurchaseOrder } from './areas/purchase-orders/order/purchase-order';
import { PurchaseOrderDownload } from './areas/purchase-orders/order/purchase-order-download';
import { PurchaseOrderNumbers } from './areas/purchase-orders/order/purchase-order-numbers';
import { PurchaseOrderStore } from './areas/purchase-orders/order/purchase-order-store';
import { TaskStore } from './areas/tasks/list/task-store';
import type { Row } from './infrastructure/database/sql';
import { Endpoint } from './infrastructure/enums/endpoint';
import { TableName } from './infrastructure/enums/table-name';
import { TaskDocumentType } from './infrastructure/enums/tasks';
import { Http } from './platform/http';
import { Network } from './platform/network';
import { Identity } from './services/account/identity';
import { MarloCompanyService } from './services/account/marlo-company.service';
import { MarloIdentityService } from './services/account/marlo-identity.service';
import { MarloWhoAmIService } from './services/account/marlo-who-am-i.service';
import type { MarloDatabaseService } from './services/database/marlo-database.service';
import { MarloLoaderService } from './services/overlays/marlo-loader.service';
import { MarloPlainToastService } from './services/overlays/marlo-plain-toast.service';
import { MarloToastsService } from './services/overlays/marlo-toasts.service';
import { MarloContractsPickListService } from './services/reference/marlo-contracts-pick-list.service';
import { MarloCustomersPickListService } from './services/reference/marlo-customers-pick-list.service';
import { MarloEmployeesPickListService } from './services/reference/marlo-employees-pick-list.service';
import { MarloSitesPickListService } from './services/reference/marlo-sites-pick-list.service';
import { MarloSuppliersPickListService } from './services/reference/marlo-suppliers-pick-list.service';
import { MarloUnitsOfMeasurePickListService } from './services/reference/marlo-units-of-measure-pick-list.service';
import { MarloVariationsPickListService } from './services/reference/marlo-variations-pick-list.service';
import { MarloVatRatePickListService } from './services/reference/marlo-vat-rate-pick-list.service';
import { MarloDownloadService } from './services/relay/marlo-download.service';

type Json = null | boolean | number | string | Json[] | { [name: string]: Json };
type Fields = Record<string, Json>;

const relayAddress = environment.relayAddress;
const error = vi.fn();
/** Replaces the back office's reply to one kind of message. */
let odd: { endpoint: Endpoint; reply: Json } | undefined;
const replies = new Map<Endpoint, Fields>();
let server: PracticeServer;
let database: MarloDatabaseService;

@Service({ autoProvided: false })
class OddHttp extends Http {
  override async post(url: string, body: object, headers: Record<string, string>) {
    const endpoint = Number(/(\d+)\/$/.exec(url)![1]) as Endpoint;
    if (odd?.endpoint === endpoint) return { status: 200, data: JSON.stringify(odd.reply) };
    const reply = await super.post(url, body, headers);
    replies.set(endpoint, JSON.parse(reply.data as string) as Fields);
    return reply;
  }
}

beforeEach(async () => {
  odd = undefined;
  server = await startPracticeServer();
  environment.relayAddress = server.url + relayAddress;
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideToasts({ error, success: vi.fn(), warning: error, info: error }),
      { provide: MarloPlainToastService, useValue: { show: error } },
      { provide: Http, useClass: OddHttp },
      { provide: Network, useValue: { isConnected: () => Promise.resolve(true) } },
      {
        provide: MarloLoaderService,
        useValue: { during: (_: string, work: (say: () => void) => unknown) => work(vi.fn()) },
      },
    ],
  });
  database = await openAppDatabase();
  await openCompanies();
  const { token, user } = server.office.signIn(server.office.users[0]!);
  const accessToken = database.encryptToken(token);
  const { relayChannel } = server.office;
  await TestBed.inject(MarloIdentityService).save(
    Object.assign(new Identity(), { accessToken, userId: user.id, relayChannel }),
  );
});

afterEach(async () => {
  await server.close();
  environment.relayAddress = relayAddress;
});

interface ReplyVariant {
  readonly reply: Json;
  readonly path: string;
  /** The same content in another form. */
  readonly isSame?: boolean;
  readonly isLacking?: boolean;
}

/** Variants of a reply in which one value is missing or has another type. Only the first entry of a list is changed. */
function* replyVariantsOf(reply: Json): Generator<ReplyVariant> {
  if (typeof reply !== 'object' || reply === null) return;
  const entries = Object.entries(reply);
  for (const [name, value] of Array.isArray(reply) ? entries.slice(0, 1) : entries) {
    const put = (changed: Json): Json =>
      Array.isArray(reply) ? [changed, ...reply.slice(1)] : { ...reply, [name]: changed };
    const isLacking = value !== null && !['DispatchCode', 'statusMessage'].includes(name);
    if (!Array.isArray(reply)) {
      const others = Object.fromEntries(entries.filter(([key]) => key !== name));
      yield { reply: others, path: `${name} missing`, isLacking };
    }
    yield { reply: put(null), path: `${name} null`, isLacking };
    if (typeof value === 'object') yield { reply: put('odd'), path: `${name} a text`, isLacking };
    if (Array.isArray(value)) yield { reply: put({}), path: `${name} an object`, isLacking };
    if (typeof value === 'string') yield { reply: put(7), path: `${name} a number` };
    if (typeof value === 'number') yield { reply: put(String(value)), path: `${name} as text`, isSame: true };
    if (typeof value === 'string' && String(Number(value)) === value)
      yield { reply: put(Number(value)), path: `${name} as number`, isSame: true };
    for (const form of replyVariantsOf(value)) yield { ...form, reply: put(form.reply), path: `${name}.${form.path}` };
  }
}

interface Road {
  endpoint: Endpoint;
  go: () => Promise<unknown>;
}

const list = (type: Type<{ getFromServer(): Promise<unknown> }>) => () => TestBed.inject(type).getFromServer();

async function getLatest(): Promise<unknown> {
  const [order] = server.office.booksOf(1).purchaseOrders;
  const [stored] = await TestBed.inject(PurchaseOrderStore).getAll();
  const { uuid: companyUuid } = TestBed.inject(MarloCompanyService).requireCurrentCompany();
  const raised = Object.assign(new PurchaseOrder(), { serverId: order!.id, companyUuid });
  return TestBed.inject(PurchaseOrderDownload).refreshValuesFromServer(stored ?? raised);
}

async function refreshVariations(): Promise<unknown> {
  const [contract] = await database.executeSQL('SELECT uuid FROM Contract');
  if (!contract) await TestBed.inject(MarloContractsPickListService).getFromServer();
  const [{ uuid }] = (await database.executeSQL('SELECT uuid FROM Contract')) as [{ uuid: string }];
  return TestBed.inject(MarloVariationsPickListService).refreshPickList(uuid, false);
}

function downloadTasks(): Promise<unknown> {
  const { uuid: companyUuid } = TestBed.inject(MarloCompanyService).requireCurrentCompany();
  const list = { companyUuid, taskListId: 8001, documentType: TaskDocumentType.contract };
  return TestBed.inject(MarloDownloadService).download(TestBed.inject(TaskStore).downloadOf(list));
}

async function downloadAttachments(): Promise<unknown> {
  const approvals = TestBed.inject(ApprovalStore);
  if (!(await approvals.getAll()).length) await approvals.download();
  return TestBed.inject(MarloApprovalFilesService).getFileListFromServer((await approvals.getAll())[0]!);
}
const getOpportunities = () => TestBed.inject(MarloOpportunitiesDataService).getListFromServer();

const roads: Record<string, Road> = {
  suppliers: { endpoint: Endpoint.getSuppliers, go: list(MarloSuppliersPickListService) },
  customers: { endpoint: Endpoint.getCustomers, go: list(MarloCustomersPickListService) },
  sites: { endpoint: Endpoint.getClientSites, go: list(MarloSitesPickListService) },
  units: { endpoint: Endpoint.getUnitsOfMeasure, go: list(MarloUnitsOfMeasurePickListService) },
  'VAT rates': { endpoint: Endpoint.getVatCodes, go: list(MarloVatRatePickListService) },
  employees: { endpoint: Endpoint.getEmployees, go: list(MarloEmployeesPickListService) },
  contracts: { endpoint: Endpoint.getContracts, go: list(MarloContractsPickListService) },
  'contract enquiries': {
    endpoint: Endpoint.getContractEnquiry,
    go: () => TestBed.inject(MarloContractEnquiryService).download(),
  },
  variations: { endpoint: Endpoint.getContracts, go: refreshVariations },
  tasks: { endpoint: Endpoint.getTasksForDocument, go: downloadTasks },
  'the diary': { endpoint: Endpoint.getDiaryEntries, go: () => TestBed.inject(DiaryStore).download() },
  'colours of the diary': { endpoint: Endpoint.getDiaryColors, go: () => TestBed.inject(DiaryStore).downloadColors() },
  opportunities: { endpoint: Endpoint.getOpportunities, go: getOpportunities },
  'stages of opportunities': { endpoint: Endpoint.getOpportunitiesPrerequisites, go: getOpportunities },
  approvals: { endpoint: Endpoint.getApprovals, go: () => TestBed.inject(ApprovalStore).download() },
  'attachments of an approval': { endpoint: Endpoint.getApprovalAttachmentList, go: downloadAttachments },
  'orders to deliver': {
    endpoint: Endpoint.getPurchaseOrders,
    go: () => TestBed.inject(MarloDeliveryOrderService).refresh(),
  },
  'plant on hire': { endpoint: Endpoint.getOnHirePlant, go: () => TestBed.inject(OnHireStore).download() },
  'latest order': { endpoint: Endpoint.getPurchaseOrders, go: getLatest },
  'next number': {
    endpoint: Endpoint.getNextPurchaseOrderNumber,
    go: () => TestBed.inject(PurchaseOrderNumbers).getNextPurchaseOrderNumber(),
  },
  rights: { endpoint: Endpoint.whoAmI, go: () => TestBed.inject(MarloWhoAmIService).refresh() },
  companies: {
    endpoint: Endpoint.getCompanies,
    go: () =>
      (
        TestBed.createComponent(CompanySelectPage).componentInstance as unknown as { refresh(): Promise<void> }
      ).refresh(),
  },
};

/** Everything that is stored on the device, except refresh dates. */
async function stored(): Promise<Row[][]> {
  const names = [...new Set(Object.values(TableName))].filter(name => name !== TableName.relayError);
  const tables = await Promise.all(names.map(name => database.executeSQL(`SELECT * FROM ${name}`)));
  return tables.map(rows =>
    rows.map(row =>
      Object.fromEntries(Object.entries(row).filter(([column]) => !/Refreshed$|^refreshDate$/.test(column))),
    ),
  );
}

/** Shortens lists to two entries, which are enough for these tests. */
function short(reply: Json): Json {
  if (Array.isArray(reply)) return reply.slice(0, 2).map(short);
  if (typeof reply !== 'object' || reply === null) return reply;
  return Object.fromEntries(Object.entries(reply).map(([name, value]) => [name, short(value)]));
}

/** A reply without one of its top-level fields, which must not be taken for an empty result. */
const lacksTopLevelField = (form: ReplyVariant) => form.isLacking && !form.path.includes('.');

it.each(Object.entries(roads))('reads a malformed reply with %s, or shows an error', async (_, { endpoint, go }) => {
  const { reportError } = TestBed.inject(MarloToastsService);
  const run = async (reply?: Json) => {
    odd = reply === undefined ? undefined : { endpoint, reply };
    error.mockReset();
    await go().catch(reportError);
    return { isTold: error.mock.calls.length > 0, device: await stored() };
  };
  await run();
  const sound = short(replies.get(endpoint)!);
  const faults: string[] = [];
  for (const form of replyVariantsOf(sound)) {
    await run(sound); // restores the original data
    const before = await run(sound);
    expect(error.mock.calls).toEqual([]);
    const after = await run(form.reply);
    const isUnchanged = isDeepStrictEqual(after.device, before.device);
    if (form.isSame && (after.isTold || !isUnchanged)) faults.push(`${form.path} is not understood`);
    if (lacksTopLevelField(form) && !after.isTold) faults.push(`${form.path} ends in silence`);
    if (after.isTold && !isUnchanged) faults.push(`${form.path} is told, and stored in part`);
    const shown = error.mock.calls.flat().filter(Boolean).map(String);
    const programmingError = shown.find(text => /is not|Cannot|undefined/.test(text));
    if (programmingError) faults.push(`${form.path} shows "${programmingError}"`);
  }
  expect(faults).toEqual([]);
});
