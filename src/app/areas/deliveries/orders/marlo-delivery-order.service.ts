import { inject, Service } from '@angular/core';
import type { Given } from '../../../infrastructure/database/table';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { dateFromBackOffice } from '../../../infrastructure/utils/back-office-texts';
import { CompanyRecords } from '../../../services/account/company-records';
import { UnconfirmedDocuments } from '../../../services/outbox/unconfirmed-documents';
import {
  childrenMatchedBy,
  type DownloadedList,
  ofCompany,
  recordsMatchedBy,
} from '../../../services/relay/downloaded-list';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import { documentsCountedIn } from '../delivery/order-quantities';
import {
  type PurchaseOrderDocument,
  type PurchaseOrderDocumentDetailLine,
  purchaseOrderDocumentDetailLineTable,
  purchaseOrderDocumentTable,
} from './purchase-order-document';

/** An order as the back office sends it. */
interface DeliverableOrder extends Given<PurchaseOrderDocument> {
  readonly headerDueDate?: string | null;
  readonly details: readonly Given<PurchaseOrderDocumentDetailLine>[];
}

const ordersOfNumbers = recordsMatchedBy('poNumber', purchaseOrderDocumentTable, {
  children: [
    childrenMatchedBy(['lineId'], purchaseOrderDocumentDetailLineTable, (order: Given<PurchaseOrderDocument>) =>
      order.details?.map(line => ({ ...line, quantityDeliveredThis: 0 })),
    ),
  ],
});

const deliverableOrders: Omit<DownloadedList<DeliverableOrder>, 'rows'> = {
  name: 'Purchase Orders',
  endpoint: Endpoint.getPurchaseOrders,
  member: 'purchaseOrders',
  nested: [{ member: 'details' }],
  stamp: 'orderListRefreshed',
  refusal: () => ({
    title: 'Something went wrong',
    details: 'An unknown error occurred whilst getting Purchase Orders. Please try again.',
  }),
};

/** Swaps the two site fields: installed apps store them that way round, and all code that reads them relies on it. */
function asStored(order: DeliverableOrder): Given<PurchaseOrderDocument> {
  return {
    ...order,
    dueDate: dateFromBackOffice(order.headerDueDate),
    siteReference: order.siteAddress,
    siteAddress: order.siteReference,
    contractNumbers: [...new Set(order.details.map(({ contractNumber }) => contractNumber))].join(' - '),
    documentChecked: Number(order.documentChecked) === DefaultCheckedStatus.yes, // sent as a flag or as this code
  };
}

/** The orders of the current company against which deliveries can be recorded. */
@Service()
export class MarloDeliveryOrderService extends CompanyRecords<PurchaseOrderDocument> {
  private readonly downloads = inject(MarloDownloadService);
  private readonly unconfirmed = inject(UnconfirmedDocuments);
  protected readonly table = purchaseOrderDocumentTable;
  protected override readonly children = { details: purchaseOrderDocumentDetailLineTable };
  override readonly stamp = deliverableOrders.stamp;

  /** Without their lines. */
  override async getAll(): Promise<PurchaseOrderDocument[]> {
    const company = this.companies.currentCompany();
    if (!company) return [];
    const { sql, values } = this.table.selectAsText(ofCompany(company));
    return this.table.readText(await this.database.executeSQL(sql, values));
  }

  getLines(orderUuid: string): Promise<PurchaseOrderDocumentDetailLine[]> {
    const { details } = this.children;
    return this.database.read(details, details.childrenOf([orderUuid]));
  }

  /** Returns no lines if the order is not on the device. */
  async getLinesByNumber(poNumber: string): Promise<PurchaseOrderDocumentDetailLine[]> {
    const [order] = await this.getWhere('poNumber = ?', poNumber);
    return order ? this.getLines(order.uuid) : [];
  }

  /** Downloads the orders with their lines. Rejects on failure, after telling the user. */
  async refresh(): Promise<void> {
    // Read before the download: it may lack a delivery that is sent meanwhile.
    const unconfirmed = [...(await this.unconfirmed.getAll())];
    await this.downloads.download<DeliverableOrder>({
      ...deliverableOrders,
      rows: async (orders, download) => [
        ...(await ordersOfNumbers(orders.map(asStored), download)),
        await documentsCountedIn(download, unconfirmed),
      ],
    });
  }
}
