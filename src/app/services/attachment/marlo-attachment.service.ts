import { Service } from '@angular/core';
import type { Photo } from '../../infrastructure/classes/photo';
import type { Statement } from '../../infrastructure/classes/sql';

/** The photos of the documents made on the device. */
@Service()
export class MarloAttachmentService {
  /** A document's photos in their order, without their pictures. */
  getKeysForDocument(documentUuid: string): Promise<Photo[]> {
    void documentUuid;
    return Promise.resolve([]);
  }

  /** A document's photos in their order, with their pictures. */
  getForDocument(documentUuid: string): Promise<Photo[]> {
    void documentUuid;
    return Promise.resolve([]);
  }

  /**
   * Statements that bring a document's stored photos to this list: new ones are written, missing ones deleted, the rest
   * is left alone. They belong into the transaction that saves the document.
   */
  replaceForDocument(documentUuid: string, stored: readonly Photo[], photos: readonly Photo[]): Statement[] {
    void documentUuid;
    void stored;
    void photos;
    return [];
  }
}
