import { computed } from '@angular/core';
import { type Html, html } from '../../infrastructure/utils/html';
import { DocumentEditor } from './document-editor';
import type { StoredDocument } from './document-store';
import type { DocumentChanges, OpenDocument } from './open-document';

/** What each kind of document must tell the tabs. The other properties have defaults. */
export type DocumentDescription = Pick<OpenDocument, 'kind' | 'title' | 'note' | 'photosType'> & Partial<OpenDocument>;

/** Edits a document that has tabs for its header, lines, note and photos. */
export abstract class TabbedDocumentEditor<T extends StoredDocument> extends DocumentEditor<T> {
  /** The open document as the tabs see it. */
  readonly document = computed<OpenDocument | undefined>(() => {
    const open = this.open();
    return (
      open && {
        uuid: open.document.uuid,
        photos: open.photos,
        isSent: open.document._hasBeenSent,
        canSave: open.document._isDirty,
        hasChanges: open.document._isDirty,
        edit: changes => this.editInTabs(changes),
        save: () => this.validateAndSave(),
        mayLeave: () => this.mayLeave(),
        ...this.describe(open.document),
      }
    );
  });

  protected abstract describe(document: T): DocumentDescription;
  protected abstract writeNote(draft: T, changes: Pick<DocumentChanges, 'note' | 'isQuery'>): void;

  protected override mayDiscard(document: T, besides: Html | string = ''): Promise<boolean> {
    if (!document._isNew) return super.mayDiscard(document, besides);
    const { kind } = this.describe(document);
    return this.alerts.ask(
      `Delete ${kind}?`,
      html`This ${kind} has not yet been saved.<br /><br />Delete it?${besides}`,
      'Delete',
      'danger',
    );
  }

  private editInTabs({ photos, ...note }: DocumentChanges): void {
    this.edit(draft => this.writeNote(draft, note));
    if (photos) this.put(this.current()!, { photos });
  }
}
