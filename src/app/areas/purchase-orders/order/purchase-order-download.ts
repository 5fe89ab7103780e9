import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloLoaderService, type Say } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import { fieldsOf } from '../../../services/relay/relay-reply';
import type { DocumentRecallMatchResult } from './document-recall-match-result';
import { LineFactsLoader } from './line-facts';
import { PurchaseOrder } from './purchase-order';
import type { PurchaseOrderFromServer } from './purchase-order-from-server';
import { mergeServerLines, withServerTotals } from './purchase-order-merge';
import { checkOrderWithinLimit } from './purchase-order-rules';
import { PurchaseOrderStore } from './purchase-order-store';

class NoSuchOrder extends Error {
  constructor() {
    super("Brimley didn't return a matching document");
  }
}

/** Orders that the back office knows already. */
@Service()
export class PurchaseOrderDownload {
  private readonly relay = inject(MarloRelayService);
  private readonly companies = inject(MarloCompanyService);
  private readonly suppliers = inject(MarloSupplierService);
  private readonly loader = inject(MarloLoaderService);
  private readonly toasts = inject(MarloToastsService);
  private readonly facts = inject(LineFactsLoader);
  private readonly store = inject(PurchaseOrderStore);

  /**
   * Brings the order to the back office's version, stores it and gives it back. Rejects when that fails; the user has been
   * told. Without its loader it is part of something else, which tells that the back office no longer has the order.
   */
  async refreshValuesFromServer(order: PurchaseOrder, suppressLoader = false): Promise<PurchaseOrder> {
    const company = this.companies.currentCompany()!;
    if (suppressLoader) return this.refresh(order, company, () => undefined);
    try {
      return await this.loader.during('Downloading Purchase Order...', say => this.refresh(order, company, say));
    } catch (error) {
      if (error instanceof NoSuchOrder) this.toasts.error(error.message);
      throw error;
    }
  }

  /** The order as the back office has sent it, with its totals and marks; nothing is stored. */
  async merge(order: PurchaseOrder, fromServer: PurchaseOrderFromServer): Promise<PurchaseOrder> {
    const local = await this.store.withChildren(order);
    const header = PurchaseOrder.setServerReturnedValues(local, fromServer);
    const supplier = await this.suppliers.getOneByAccountReference(header.supplierAccountReference);
    const merged = withChanges(header, {
      supplierId: supplier ? String(supplier.id) : header.supplierId,
      allLines: mergeServerLines(local, fromServer.details),
    });
    const factsOf = await this.facts.factsForAll(merged, merged.lines);
    const allLines = merged.allLines.map(line => (line.serverId ? withServerTotals(line, factsOf(line)) : line));
    return checkOrderWithinLimit(withChanges(merged, { allLines }), this.companies.currentCompany());
  }

  /** The order on the device that a recalled one belongs to, else a new one. Nothing is stored. */
  async matchServerResponseToExistingRecord(fromServer: PurchaseOrderFromServer): Promise<DocumentRecallMatchResult> {
    const order = await this.store.getOneByPONumber(fromServer.poNumber);
    const contracts = new Set(fromServer.details.map(({ contractNumber }) => contractNumber));
    return {
      sourceDocument: order
        ? withChanges(order, { rowVersion: fromServer.rowVersion })
        : withChanges(new PurchaseOrder(), { companyUuid: this.companies.currentCompany()!.uuid }),
      hadLocalCopy: !!order,
      sourceDocumentWasMultiContract: !!order && contracts.size > 1,
    };
  }

  private async refresh(order: PurchaseOrder, company: Company, say: Say): Promise<PurchaseOrder> {
    const request = { companyId: company.id, purchaseOrderId: order.serverId };
    const reply = await this.relay.call(Endpoint.getPurchaseOrders, request);
    say('Analysing server response...');
    const fromServer = fieldsOf<{ purchaseOrders: PurchaseOrderFromServer[] }>(reply).purchaseOrders?.[0];
    if (!fromServer) throw new NoSuchOrder();
    this.companies.mustBeCurrent(company);
    say('Updating details...');
    const merged = await this.merge(order, fromServer);
    say('Saving changes...');
    return this.store.saveOne(merged);
  }
}
