import { Service, signal } from '@angular/core';
import type { TabsMode } from '../../infrastructure/enums/documents';

@Service()
export class MarloTabsService {
  /** The family of the document that opens next in the document tabs. */
  readonly mode = signal<TabsMode | undefined>(undefined);
}
