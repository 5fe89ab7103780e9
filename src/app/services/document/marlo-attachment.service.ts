import { inject, Service } from '@angular/core';
import type { Statement } from '../../infrastructure/database/sql';
import { withChanges } from '../../infrastructure/utils/changes';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { type Photo, photoTable } from './photo';

const keyColumns = photoTable.columns.filter(column => column !== 'imageData').join(', ');

/** The photos of the documents made on the device. */
@Service()
export class MarloAttachmentService {
  private readonly database = inject(MarloDatabaseService);
  private readonly companies = inject(MarloCompanyService);

  /** A document's photos in their order, without their pictures. */
  getKeysForDocument(documentUuid: string): Promise<Photo[]> {
    return this.read(documentUuid, keyColumns);
  }

  /** A document's photos in their order, with their pictures. */
  getForDocument(documentUuid: string): Promise<Photo[]> {
    return this.read(documentUuid);
  }

  /** The picture of one photo; "" when it is not stored. */
  async getPicture(uuid: string): Promise<string> {
    const [row] = await this.database.executeSQL(`SELECT imageData FROM ${photoTable.name} WHERE uuid = ?`, uuid);
    return String(row?.['imageData'] ?? '');
  }

  /** Statements that insert new photos and delete removed ones. Run them in the transaction that saves the document. */
  replaceForDocument(documentUuid: string, stored: readonly Photo[], photos: readonly Photo[]): Statement[] {
    const storedKeys = new Set(stored.map(({ uuid }) => uuid));
    const keptKeys = new Set(photos.map(({ uuid }) => uuid));
    const removed = [...storedKeys].filter(uuid => !keptKeys.has(uuid));
    const companyUuid = this.companies.currentCompany()!.uuid;
    const added = photos
      .filter(({ uuid }) => !storedKeys.has(uuid))
      .map(photo => withChanges(photo, { documentUuid, companyUuid }));
    return [
      ...(removed.length ? [photoTable.deleteWhere('uuid', removed)] : []),
      // One by one: a single picture can run to megabytes.
      ...added.flatMap(photo => photoTable.replace([photo])),
    ];
  }

  private read(documentUuid: string, columns?: string): Promise<Photo[]> {
    return this.database.read(photoTable, { condition: 'documentUuid = ?', values: [documentUuid] }, columns);
  }
}
