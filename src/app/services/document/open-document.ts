import type { DocumentType } from '../../infrastructure/enums/documents';
import type { Photo } from './photo';

/**
 * The open document as the notes and photos tabs see it, whatever its kind. The service that owns the document offers
 * it as a signal, computed from its own state, and hands that to `MarloTabsService.open`.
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
  /** Checks the document, saves it and leaves the tabs; tells the user what keeps it from that. */
  save(): Promise<void>;
  /** Asked whatever way the user leaves the tabs: with changes, the user says what is to become of them. */
  mayLeave(): Promise<boolean>;
  /** For kinds whose changes go unasked with the back button at the head of the tabs, and with nothing else. */
  dropChanges?(): void;
}

export interface DocumentNote {
  readonly label: string;
  readonly text: string;
  /** Shown beside the length of the text; longer ones are accepted. */
  readonly limit: number;
  /** Absent where a note cannot be a query. */
  readonly isQuery?: boolean;
}

export interface DocumentChanges {
  note?: string;
  isQuery?: boolean;
  photos?: readonly Photo[];
}
