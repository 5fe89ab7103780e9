import type { DocumentType } from '../../infrastructure/enums/documents';
import type { Photo } from './photo';

/**
 * The open document as the notes and photos tabs see it, whatever its kind. The service that owns the document passes
 * it to `MarloTabsService.open` as a computed signal.
 */
export interface OpenDocument {
  readonly uuid: string;
  /** "Purchase Order", "Plant Off-Hire": what the user calls such a document. */
  readonly kind: string;
  /** Its number or week; without one each tab has its own title. */
  readonly title?: string;
  readonly note: DocumentNote;
  readonly photos: readonly Photo[];
  /** The type under which its photos are kept. */
  readonly photosType: DocumentType;
  /** A sent document can only be read. */
  readonly isSent: boolean;
  readonly canSave: boolean;
  /** Something would be lost if the tabs closed now. */
  readonly hasChanges: boolean;

  edit(changes: DocumentChanges): void;
  /** Saves the document and closes the tabs, or shows the user why it can't be saved. */
  save(): Promise<void>;
  /** Called before the tabs close, however the user leaves them. Asks about unsaved changes. */
  mayLeave(): Promise<boolean>;
}

interface DocumentNote {
  readonly label: string;
  readonly text: string;
  /** Displayed next to the length of the text, but not enforced. */
  readonly limit: number;
  /** Undefined if the note can't be a query. */
  readonly isQuery?: boolean;
}

export interface DocumentChanges {
  note?: string;
  isQuery?: boolean;
  photos?: readonly Photo[];
}
