import { inject, Service } from '@angular/core';
import { PhotoType } from '../../../infrastructure/enums/documents';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import { createRequestPhotos } from '../../../services/document/request-photo';
import type { ContractVariationItemReference } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import type { PurchaseOrder, PurchaseOrderLine } from '../order/purchase-order';
import { bookingOf, createPurchaseOrderSubmission } from './purchase-order-submission';

/** Builds the request that sends orders to the back office. */
@Service()
export class PurchaseOrderRequest {
  private readonly attachments = inject(MarloAttachmentService);
  private readonly companies = inject(MarloCompanyService);
  private readonly contracts = inject(MarloContractService);
  private readonly identities = inject(MarloIdentityService);
  private readonly suppliers = inject(MarloSupplierService);

  async create(orders: readonly PurchaseOrder[], company: Company) {
    const staffReference = this.identities.identity()!.userId;
    const suppliers = await this.suppliers.getAll();
    const accounts = new Map(suppliers.map(supplier => [supplier.accountReference, supplier]));
    const references = new Map(suppliers.map(({ id, accountReference }) => [id, accountReference]));
    const itemsOf = this.readItemsOnce();

    const photoData = [];
    const purchaseOrders = [];
    for (const [documentPosition, order] of orders.entries()) {
      const items = new Map<PurchaseOrderLine, ContractVariationItemReference[]>();
      for (const line of order.allLines) items.set(line, await itemsOf(bookingOf(line, order)));
      const submission = createPurchaseOrderSubmission(order, {
        company,
        staffReference,
        serverSupportsApprovals: this.companies.serverSupports('approvals'),
        supplierEmailAddress: accounts.get(order.supplierAccountReference)?.emailAddress ?? '',
        itemReferencesOf: line => items.get(line)!,
      });
      purchaseOrders.push(submission);

      const supplierReference = references.get(order.supplierId) ?? order.supplierAccountReference;
      const photos = createRequestPhotos(await this.attachments.getForDocument(order.uuid), {
        staffReference,
        photoType: PhotoType.purchaseOrder,
        documentNumber: order.purchaseOrderNumber,
        documentPosition,
      });
      photoData.push(...photos.map(photo => ({ ...photo, supplierReference })));
    }
    return {
      companyId: company.id,
      photoData,
      purchaseOrders,
      lastKnownEmployeeAuthLimit: company.purchaseOrderAuthLimit,
    };
  }

  /** Returns a cached lookup for cost items, as most lines share a few variations. */
  private readItemsOnce(): (booking: ReturnType<typeof bookingOf>) => Promise<ContractVariationItemReference[]> {
    const read = new Map<string, ContractVariationItemReference[]>();
    return async ({ contractId, variationNumber }) => {
      const key = `${contractId} ${variationNumber}`;
      const items =
        read.get(key) ?? (await this.contracts.getVariationByNumber(variationNumber, contractId))?.itemReferences ?? [];
      read.set(key, items);
      return items;
    };
  }
}
