import { inject } from '@angular/core';
import type { SqlValue, Statement } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';
import { withChanges } from '../../infrastructure/utils/changes';
import { oneAfterAnother } from '../../infrastructure/utils/concurrency';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { type ChildTables, CompanyRecords, firstOf } from '../account/company-records';
import { MarloAttachmentService } from './marlo-attachment.service';
import { type Photo, photoTable } from './photo';

/** The common fields of all documents created on the device. */
export interface StoredDocument {
  readonly uuid: string;
  readonly _hasBeenSent: boolean;
  readonly _wasMovedManually: boolean;
  /** Changed since it was opened or saved. */
  readonly _isDirty: boolean;
  /** Never saved. Deliveries and off-hires lack this mark. */
  readonly _isNew?: boolean;
}

export interface DocumentQuery {
  /** Leaves the children out. Don't save such a document: its children would be deleted. */
  skipChildCollections?: boolean;
  /** Only documents that have, or have not, been sent. */
  sent?: boolean;
}

/** The current company's documents of one kind on the device, with their children and photos. */
export abstract class DocumentStore<T extends StoredDocument> extends CompanyRecords<T> {
  private readonly attachments = inject(MarloAttachmentService);
  /**
   * Runs one write at a time. To change a stored document, read it in the same task, so that no other save is undone.
   */
  protected readonly enqueue = oneAfterAnother();

  protected abstract override readonly children: ChildTables<T>;
  /** The flags of a document that has just been saved. */
  abstract readonly savedMarks: Partial<T>;

  getOne(uuid: string, reading: DocumentQuery = {}): Promise<T | null> {
    return firstOf(this.read(reading, 'uuid = ?', uuid));
  }

  override getAll(reading: DocumentQuery = {}): Promise<T[]> {
    return this.read(reading);
  }

  /** Reads a listed document again: the list may still show an older version. Returns a new document unchanged. */
  async reread(document: T): Promise<T> {
    return (await this.getOne(document.uuid)) ?? document;
  }

  /**
   * What is stored of a document, its photos included, whichever company is current. Undefined if it has been deleted.
   * Compare it with an earlier one to find out whether the user has changed anything.
   */
  async getSnapshot(uuid: string): Promise<{ document: T; photos: Photo[] } | undefined> {
    const [document] = await this.readChildren(await this.getFromAnyCompany('uuid = ?', uuid));
    return document && { document, photos: await this.attachments.getKeysForDocument(uuid) };
  }

  /** Stores the document with its children, and photos if given, in one transaction. Returns the document as stored. */
  saveOne(document: T, photos?: readonly Photo[]): Promise<T> {
    return this.enqueue(() => this.replace(document, photos));
  }

  /** Saves the user's changes, unless the document has been sent in the meantime: it would be sent twice. */
  saveEdited(document: T, photos?: readonly Photo[]): Promise<T> {
    return this.enqueue(async () => {
      const sent = await this.getFromAnyCompany('uuid = ? AND hasBeenSent = 1', document.uuid);
      if (sent.length) {
        throw new UserFacingError(
          'Already Sent',
          'This went to Brimley while it was open. Your changes have not been saved.',
        );
      }
      return this.replace(document, photos);
    });
  }

  protected async replace(document: T, photos?: readonly Photo[]): Promise<T> {
    const saved = withChanges(document, this.savedMarks);
    const storedPhotos = photos ? await this.attachments.getKeysForDocument(saved.uuid) : [];
    await this.database.executeTogether([
      ...this.table.replace([saved as Given<T>]),
      ...this.childFields.flatMap(([field, table]) => table.replaceChildren(saved.uuid, childrenIn(saved[field]))),
      ...(photos ? this.attachments.replaceForDocument(saved.uuid, storedPhotos, photos) : []),
    ]);
    return saved;
  }

  /** Marks documents that the back office has accepted, in one transaction. */
  markSent(uuids: readonly string[]): Promise<void> {
    return this.write(this.marking(uuids, { _hasBeenSent: true, _wasMovedManually: false }, false));
  }

  /** Moves a document manually to Sent Items, or back to the outbox. */
  move({ uuid, _wasMovedManually }: T, sent: boolean): Promise<void> {
    // Moved back, the document is where it belongs again, so the mark goes.
    const marks = { _hasBeenSent: sent, _wasMovedManually: !_wasMovedManually };
    return this.write(this.marking([uuid], marks, true));
  }

  /** Sets flags. Subclasses can update related rows in the same transaction. */
  protected marking(uuids: readonly string[], marks: Partial<StoredDocument>, _isByHand: boolean): Statement[] {
    return this.table.updateWhere(this.table.rowsWhere('uuid', uuids), marks as Partial<T>);
  }

  /** Deletes the documents with their children and photos. */
  deleteAll(uuids: readonly string[]): Promise<void> {
    return this.write(this.deletionOf(this.table.rowsWhere('uuid', uuids)));
  }

  private write(statements: readonly Statement[]): Promise<void> {
    return this.enqueue(() => this.database.executeTogether(statements));
  }

  protected override childTables(): Table<object>[] {
    return [...super.childTables(), photoTable];
  }

  protected async read(
    { skipChildCollections, sent }: DocumentQuery,
    condition = 'TRUE',
    ...values: SqlValue[]
  ): Promise<T[]> {
    const place = sent === undefined ? 'TRUE' : `hasBeenSent = ${Number(sent)}`;
    const documents = await this.getWhere(`${place} AND ${condition}`, ...values);
    return skipChildCollections || !documents.length ? documents : this.readChildren(documents);
  }
}

function childrenIn(field: unknown): readonly object[] {
  return [field ?? []].flat();
}
