import { inject } from '@angular/core';
import type { SqlValue, Statement } from '../../infrastructure/database/sql';
import type { Given, Table } from '../../infrastructure/database/table';
import { withChanges } from '../../infrastructure/utils/changes';
import { UserFacingError } from '../../infrastructure/utils/errors';
import { CompanyRecords, firstOf } from '../account/company-records';
import { MarloAttachmentService } from './marlo-attachment.service';
import { type Photo, photoTable } from './photo';

/** The common fields of all documents created on the device. */
export interface StoredDocument {
  readonly uuid: string;
  readonly _hasBeenSent: boolean;
  readonly _wasMovedManually: boolean;
  /** Changed since it was opened or saved. */
  readonly _isDirty: boolean;
  /** Never saved. Optional for documents that close without asking about changes. */
  readonly _isNew?: boolean;
}

export interface DocumentQuery {
  /** Leaves the children out. Don't save such a document: its children would be deleted. */
  skipChildCollections?: boolean;
  /** Only documents that have, or have not, been sent. */
  sent?: boolean;
}

/** The child tables by document field. A field holds a list of children, or a single child or null. */
export type ChildTables<T> = { readonly [K in keyof T]?: Table<ChildIn<T[K]> & object> };
type ChildIn<Field> = Field extends readonly (infer Child)[] ? Child : NonNullable<Field>;

/** The current company's documents of one kind on the device, with their children and photos. */
export abstract class DocumentStore<T extends StoredDocument> extends CompanyRecords<T> {
  private readonly attachments = inject(MarloAttachmentService);

  protected abstract readonly children: ChildTables<T>;
  /** The flags of a document that has just been saved. */
  abstract readonly savedMarks: Partial<T>;

  getOne(uuid: string, reading: DocumentQuery = {}): Promise<T | null> {
    return firstOf(this.read(reading, 'uuid = ?', uuid));
  }

  override getAll(reading: DocumentQuery = {}): Promise<T[]> {
    return this.read(reading);
  }

  /** Loads the stored children if the document has none, for example after `skipChildCollections`. */
  async withChildren(document: T): Promise<T> {
    const hasSome = this.childFields.some(([field]) => childrenIn(document[field]).length);
    return hasSome ? document : (await this.readChildren([document]))[0]!;
  }

  /** Stores the document with its children, and photos if given, in one transaction. Returns the document as stored. */
  async saveOne(document: T, photos?: readonly Photo[]): Promise<T> {
    const saved = withChanges(document, this.savedMarks);
    const storedPhotos = photos ? await this.attachments.getKeysForDocument(saved.uuid) : [];
    await this.database.executeTogether([
      ...this.table.replace([saved as Given<T>]),
      ...this.childFields.flatMap(([field, table]) => table.replaceChildren(saved.uuid, childrenIn(saved[field]))),
      ...(photos ? this.attachments.replaceForDocument(saved.uuid, storedPhotos, photos) : []),
    ]);
    return saved;
  }

  /** Saves the user's changes, unless the document has been sent in the meantime: it would be sent twice. */
  async saveEdited(document: T, photos?: readonly Photo[]): Promise<T> {
    const sent = await this.getFromAnyCompany('uuid = ? AND hasBeenSent = 1', document.uuid);
    if (sent.length) {
      throw new UserFacingError(
        'Already Sent',
        'This went to Brimley while it was open. Your changes have not been saved.',
      );
    }
    return this.saveOne(document, photos);
  }

  /** Marks documents that the back office has accepted, in one transaction. */
  markSent(uuids: readonly string[]): Promise<void> {
    return this.database.executeTogether(this.marking(uuids, { _hasBeenSent: true }));
  }

  /** Moves a document manually to Sent Items, or back to the outbox. */
  move({ uuid, _wasMovedManually }: T, sent: boolean): Promise<void> {
    const marks = { _hasBeenSent: sent, _wasMovedManually: !_wasMovedManually };
    return this.database.executeTogether(this.marking([uuid], marks));
  }

  /** Sets flags. Subclasses can update related rows in the same transaction. */
  protected marking(uuids: readonly string[], marks: Partial<StoredDocument>): Statement[] {
    return this.table.updateWhere(this.table.rowsWhere('uuid', uuids), marks as Partial<T>);
  }

  /** Deletes the documents with their children and photos. */
  deleteAll(uuids: readonly string[]): Promise<void> {
    return this.database.executeTogether([
      photoTable.deleteChildren(uuids),
      ...this.childFields.map(([, table]) => table.deleteChildren(uuids)),
      this.table.deleteWhere('uuid', uuids),
    ]);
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

  /** One statement for each kind of child, however many documents there are. */
  protected async readChildren(documents: readonly T[]): Promise<T[]> {
    const uuids = documents.map(({ uuid }) => uuid);
    const families = await Promise.all(
      this.childFields.map(async ([field, table]) => {
        const { sql, values } = table.selectWhere(table.parentColumn, uuids);
        const rows = Map.groupBy(await this.database.executeSQL(sql, values), row => row[table.parentColumn]);
        return { field, childrenOf: (uuid: string) => rows.get(uuid)?.map(row => table.read(row)) ?? [] };
      }),
    );
    return documents.map(document => {
      const fields = families.map(({ field, childrenOf }) => {
        const children = childrenOf(document.uuid);
        return [field, Array.isArray(document[field]) ? children : (children[0] ?? null)];
      });
      return withChanges(document, Object.fromEntries(fields) as Partial<T>);
    });
  }

  private get childFields(): [field: keyof T, table: Table<object>][] {
    return Object.entries(this.children) as unknown as [keyof T, Table<object>][];
  }
}

function childrenIn(field: unknown): readonly object[] {
  return [field ?? []].flat();
}
