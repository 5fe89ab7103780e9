import { Service, signal } from '@angular/core';
import { OutboxMode, TabsMode } from '../../infrastructure/enums/documents';

@Service()
export class MarloOutboxService {
  /** The list on which the outbox page opens next. */
  readonly mode = signal<OutboxMode>(OutboxMode.outbox);
  /** The documents that the outbox page shows when it opens next. */
  readonly tabsMode = signal<TabsMode>(TabsMode.deliveries);

  /** How many documents of any company wait to be sent. */
  getTotalOutboxCount(): Promise<number> {
    return Promise.resolve(0);
  }
}
