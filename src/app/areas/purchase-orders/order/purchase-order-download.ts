import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { UserFacingError } from '../../../infrastructure/utils/errors';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import type { Say } from '../../../services/overlays/marlo-loader.service';
import { UnconfirmedDocuments } from '../../../services/outbox/unconfirmed-documents';
import type { Contract } from '../../../services/reference/contract';
import { MarloContractRefreshService } from '../../../services/reference/marlo-contract-refresh.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { type CallOptions, MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { readEntries } from '../../../services/relay/relay-reply';
import { LineFactsLoader } from './line-facts';
import { PurchaseOrder } from './purchase-order';
import {
  type PurchaseOrderDetailLineFromServer,
  type PurchaseOrderFromServer,
  readOrder,
} from './purchase-order-from-server';
import { bookTo, contractOf, mergeServerLines, withServerTotals } from './purchase-order-merge';
import { checkOrderWithinLimit } from './purchase-order-rules';
import { PurchaseOrderStore } from './purchase-order-store';

/** Downloads orders from the back office and merges them with those on the device. */
@Service()
export class PurchaseOrderDownload {
  private readonly relay = inject(MarloRelayService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractRefreshService);
  private readonly suppliers = inject(MarloSupplierService);
  private readonly facts = inject(LineFactsLoader);
  private readonly store = inject(PurchaseOrderStore);
  private readonly unconfirmed = inject(UnconfirmedDocuments);

  /** Updates an order to the back office's version and stores it. `say` shows the progress. */
  async refreshValuesFromServer(order: PurchaseOrder, say: Say = () => undefined): Promise<PurchaseOrder> {
    const company = this.companies.requireCurrentCompany();
    this.companies.assertCurrent({ uuid: order.companyUuid }); // ids are only unique within a company
    const before = await this.store.getOne(order.uuid);
    const fromServer = await this.fetchOne(order.serverId, company);
    say('Analysing server response...');
    this.companies.assertCurrent(company);
    say('Updating details...');
    const merged = await this.merge(order, fromServer);
    say('Saving changes...');
    const latest = await this.store.saveLatest(merged, before);
    await this.unconfirmed.forget([order.uuid]); // the back office has the order
    return latest;
  }

  /**
   * Merges the back office's version into an order and recalculates it. The order moves to the contract of its lines,
   * or keeps its own if they belong to several. Stores nothing except contracts missing on the device.
   */
  async merge(order: PurchaseOrder, reply: PurchaseOrderFromServer): Promise<PurchaseOrder> {
    const fromServer = readOrder(reply);
    const { details } = fromServer;
    const contracts = await this.findContracts(details, order);
    const header = PurchaseOrder.setServerReturnedValues(order, fromServer);
    const supplier = await this.suppliers.getOneByAccountReference(header.supplierAccountReference);
    const isSameSupplier = header.supplierAccountReference === order.supplierAccountReference;
    const withLines = withChanges(header, {
      supplierId: supplier ? String(supplier.id) : isSameSupplier ? order.supplierId : '',
      contractType: order.contractType ?? header.contractType,
      allLines: mergeServerLines(order, details, contracts),
    });
    const [contract, another] = contracts.values();
    const merged = contract && !another ? bookTo(withLines, contract, details[0]!.voNumber) : withLines;
    await this.facts.fetchMissingRates();
    const factsOf = await this.facts.factsForAll(merged, merged.lines);
    const allLines = merged.allLines.map(line => (line.serverId ? withServerTotals(line, factsOf(line)) : line));
    return checkOrderWithinLimit(withChanges(merged, { allLines }), this.companies.currentCompany());
  }

  private async findContracts(
    details: readonly PurchaseOrderDetailLineFromServer[],
    order: PurchaseOrder,
  ): Promise<Map<string, Contract>> {
    const contracts = new Map<string, Contract>();
    for (const detail of details) {
      if (contracts.has(contractOf(detail))) continue;
      // Without a type, the number can stand for several contracts. The order then stays with its own.
      const isOwn = !detail.contractType && detail.contractNumber === order.contractNumber;
      const contract = await this.contracts.findOne(isOwn ? order : detail, 'Contracts');
      if (!contract) throw new UserFacingError(`Brimley didn't return Contract ${detail.contractNumber}`);
      contracts.set(contractOf(detail), contract);
    }
    return contracts;
  }

  /** Fetches one order. Rejects if the reply doesn't contain it with its lines. */
  async fetchOne(
    purchaseOrderId: number | null,
    company: Company,
    options: CallOptions = {},
  ): Promise<PurchaseOrderFromServer> {
    const request = { companyId: company.id, purchaseOrderId };
    const reply = await this.relay.call<{ purchaseOrders: unknown }>(Endpoint.getPurchaseOrders, request, options);
    const [fromServer] = readEntries<PurchaseOrderFromServer>(reply.purchaseOrders, [{ member: 'details' }]) ?? [];
    if (!fromServer) throw new UserFacingError("Brimley didn't return a matching document");
    return fromServer;
  }
}
