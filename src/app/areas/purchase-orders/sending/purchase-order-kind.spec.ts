import { TestBed } from '@angular/core/testing';
import { openAppDatabase, openCompanies } from '../../../../testing/app-database';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideReplies } from '../../../../testing/relay-replies';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { Contract } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { PurchaseOrderStore } from '../order/purchase-order-store';
import { PurchaseOrderKind } from './purchase-order-kind';

const asked = vi.fn<(endpoint: Endpoint, body: unknown) => void>();
let companies: MarloCompanyService;
let kind: PurchaseOrderKind;
let store: PurchaseOrderStore;

beforeEach(async () => {
  asked.mockReset();
  const contracts = [1, 2].map(contractType => ({
    contractNumber: '1042',
    contractType,
    clientName: `of ${contractType}`,
  }));
  const answer = (endpoint: Endpoint, body: unknown) => {
    asked(endpoint, body);
    return { DispatchCode: 0, statusCode: 0, contracts };
  };
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase(), provideReplies(answer)] });
  await openAppDatabase();
  companies = await openCompanies({ purchaseOrderAuthLimit: 500 });
  kind = TestBed.inject(PurchaseOrderKind);
  store = TestBed.inject(PurchaseOrderStore);
});

const anOrder = (change: Partial<PurchaseOrder>, ...totals: number[]) =>
  Object.assign(new PurchaseOrder(), { companyUuid: companies.currentCompany()!.uuid }, change, {
    allLines: totals.map(grossTotal => Object.assign(new PurchaseOrderLine(), { grossTotal })),
  });

it('keeps a changed limit for the company that has sent, and marks what is above it', async () => {
  const company = companies.currentCompany()!;
  await store.saveOne(anOrder({ uuid: 'above' }, 60.05, 40));
  await store.saveOne(anOrder({ uuid: 'at it', _isOverLimit: true }, 60, 40));
  const marks = async () => {
    companies.setCurrentCompanyById(1);
    return (await store.getAll()).filter(order => order._isOverLimit).map(({ uuid }) => uuid);
  };
  companies.setCurrentCompanyById(2); // as a tapped notification does

  const reason = await kind.explainRefusal({ statusMessage: 'AUTH LIMIT CHANGED', newLimit: 100 }, company);
  expect(String(reason)).toContain('your <em>Authorisation Limit</em> has changed');
  expect(companies.companies().map(({ purchaseOrderAuthLimit }) => purchaseOrderAuthLimit)).toEqual([100, 0]);
  expect(await marks()).toEqual(['above']);

  await kind.explainRefusal({ statusMessage: 'auth limit changed', newLimit: 0 }, company);
  expect(await marks()).toEqual([]);
});

it('downloads the very contracts again that orders were sent for', async () => {
  const contracts = TestBed.inject(MarloContractService);
  for (const contractType of [1, 2] as const)
    await contracts.saveOne(
      Object.assign(new Contract(), { uuid: `contract ${contractType}`, contractNumber: '1042', contractType }),
    );
  const company = companies.currentCompany()!;
  const orders = ['contract 2', 'contract 2', 'unknown'].map(contractId => anOrder({ contractId }));
  await kind.followUp(orders, company);
  const request: unknown = expect.objectContaining({ companyId: 1, contractNumber: '1042' });
  expect(asked.mock.calls).toEqual([
    [Endpoint.getContracts, request],
    [Endpoint.getContracts, request],
  ]);
  expect((await contracts.getAll()).map(({ clientName }) => clientName)).toEqual(['', 'of 2']);

  companies.setCurrentCompanyById(2);
  await kind.followUp(orders, company);
  expect(asked).toHaveBeenCalledTimes(2);
});
