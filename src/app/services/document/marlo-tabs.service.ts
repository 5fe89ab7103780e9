import { computed, inject, Service, type Signal, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TabsMode } from '../../infrastructure/enums/documents';
import { MarloModalService } from '../overlays/marlo-modal.service';
import type { OpenDocument } from './open-document';

/** The first two tabs of a document, which depend on its family. */
interface DocumentTabs {
  headerTab?: string;
  headerTabTitle: string;
  linesTab?: string;
}

const documentTabs = {
  [TabsMode.deliveries]: { headerTab: 'deliveryHeader', headerTabTitle: 'Header', linesTab: 'deliveryLines' },
  [TabsMode.timeSheets]: { headerTab: 'timeSheetHeader', headerTabTitle: 'Time Sheet', linesTab: 'timeSheetLines' },
  [TabsMode.purchaseOrders]: {
    headerTab: 'purchaseOrderHeader',
    headerTabTitle: 'P/Order',
    linesTab: 'purchaseOrderLines',
  },
} satisfies Partial<Record<TabsMode, DocumentTabs>>;

type TabbedFamily = keyof typeof documentTabs;

@Service()
export class MarloTabsService {
  private readonly modals = inject(MarloModalService);
  private readonly navigation = inject(NavController);
  private readonly opened = signal<{ mode: TabbedFamily; document: Signal<OpenDocument | undefined> } | null>(null);

  /** The family of the document that was opened last. */
  readonly mode = computed(() => this.opened()?.mode);
  readonly tabs = computed<DocumentTabs>(() => {
    const mode = this.mode();
    return mode === undefined ? { headerTabTitle: 'Header' } : documentTabs[mode];
  });
  /** The document that the tabs work on. */
  readonly document = computed(() => this.opened()?.document());

  /** Opens the tabs with the document's header. */
  async open(mode: TabbedFamily, document: Signal<OpenDocument | undefined>): Promise<void> {
    this.opened.set({ mode, document });
    await this.navigation.navigateForward(`/tabs/${documentTabs[mode].headerTab}`);
  }

  /** Saves the document and leaves the tabs, if it can be saved. */
  async save(): Promise<void> {
    finishTyping();
    await this.document()?.save();
  }

  /** Checked before a document's page closes, however the user leaves it. */
  async mayClose(document: Pick<OpenDocument, 'mayLeave'> | undefined = this.document()): Promise<boolean> {
    finishTyping();
    if (!(await this.modals.dismissAll())) return false;
    return (await document?.mayLeave()) ?? true;
  }

  /** Goes back to where the document was opened. */
  async close(): Promise<void> {
    if (!(await this.navigation.pop())) await this.navigation.navigateBack('/home');
  }
}

/** Blurs the focused field, as some emit their value only then. The back key and some buttons don't take the focus. */
function finishTyping(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
