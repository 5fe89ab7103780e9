import { inject, Service } from '@angular/core';
import type { Company } from '../../../services/account/company';
import { MarloAttachmentService } from '../../../services/document/marlo-attachment.service';
import type { Delivery } from '../delivery/delivery';
import { createDeliverySubmission, createSubmissionPhotos } from './delivery-submission';

/** Puts together what the back office wants to know of deliveries, or of what comes off hire. */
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
