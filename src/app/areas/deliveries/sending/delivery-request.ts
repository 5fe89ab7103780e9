import { inject, Service } from '@angular/core';
import type { Company } from '../../../services/account/company';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import type { Delivery } from '../delivery/delivery';
import { createDeliverySubmission, createSubmissionPhotos } from './delivery-submission';

/** Builds the request that sends deliveries or plant off-hires. */
@Service()
export class DeliveryRequest {
  private readonly attachments = inject(MarloAttachmentService);

  async create(deliveries: readonly Delivery[], company: Company) {
    const photoData = [];
    for (const [place, delivery] of deliveries.entries()) {
      photoData.push(...createSubmissionPhotos(await this.attachments.getForDocument(delivery.uuid), delivery, place));
    }
    return { companyId: company.id, deliveries: deliveries.map(createDeliverySubmission), photoData };
  }
}
