import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { formatDocumentNumber } from '../../../infrastructure/utils/back-office-texts';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { MarloRelayService } from '../../../services/relay/marlo-relay.service';
import type { RelayReply } from '../../../services/relay/relay-reply';
import type { PurchaseOrder } from './purchase-order';
import { hasReservedNumber } from './purchase-order-rules';

/** The numbers that the back office gives to orders. */
@Service()
export class PurchaseOrderNumbers {
  private readonly relay = inject(MarloRelayService);
  private readonly companies = inject(MarloCompanyService);
  private readonly loader = inject(MarloLoaderService);
  private readonly toasts = inject(MarloToastsService);

  /** Reserves the next number; null when it could not be had. The user has been told. */
  async getNextPurchaseOrderNumber(): Promise<string | null> {
    const number = await this.loader.during('Getting Purchase Order Number...', () => this.reserve()).catch(() => null);
    if (!number) this.toasts.error('Something Went Wrong', 'We were unable to get the next Purchase Order number.');
    return number;
  }

  /** Gives a new order's number back when it still is the one reserved for it. Rejects when the request failed. */
  async releaseOrderNumberIfNeeded(order: PurchaseOrder): Promise<boolean> {
    if (!hasReservedNumber(order)) return true;
    const { rolledBack, statusMessage } = await this.loader.during('Releasing P/O Number...', () =>
      this.call<{ rolledBack: boolean }>(Endpoint.releasePurchaseOrderNumber, { poNumber: order.purchaseOrderNumber }),
    );
    if (rolledBack === true) {
      this.toasts.success('All Done!', 'Purchase Order Number released');
    } else {
      const reason = statusMessage === 'account locked' ? 'Your account appears to be locked. ' : '';
      this.toasts.warning('Deleted Successfully, But...', `${reason}Purchase Order number could not be released.`);
    }
    return rolledBack === true;
  }

  private async reserve(): Promise<string | null> {
    const { poNumber } = await this.call<{ poNumber: string | number }>(Endpoint.getNextPurchaseOrderNumber);
    return poNumber ? formatDocumentNumber(poNumber) : null;
  }

  /** A reply that cannot be read is a failure like any other. */
  private async call<T extends object>(endpoint: Endpoint, payload: object = {}): Promise<Partial<T & RelayReply>> {
    const companyId = this.companies.currentCompany()!.id;
    const { data } = await this.relay.call(endpoint, { companyId, ...payload });
    return JSON.parse(data) as Partial<T & RelayReply>;
  }
}
