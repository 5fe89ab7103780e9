import { inject, Service } from '@angular/core';
import { Table, text } from '../../infrastructure/database/table';
import { TableName } from '../../infrastructure/enums/table-name';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import type { SendOutcome } from './document-kind';

const table = new Table(
  TableName.unconfirmedDocument,
  () => ({ uuid: '' }),
  column => ({ uuid: column('uuid', text) }),
);

/**
 * Remembers documents that the back office may have received without this device knowing: the reply was lost, or the
 * phone closed the app while it was waiting. If they are sent again, they may count twice.
 */
@Service()
export class UnconfirmedDocuments {
  private readonly database = inject(MarloDatabaseService);
  private readonly toasts = inject(MarloToastsService);

  async getAll(): Promise<ReadonlySet<string>> {
    const documents = await this.database.read(table);
    return new Set(documents.map(({ uuid }) => uuid));
  }

  /** Remembers the documents before they are sent, and forgets them once it is certain whether they have arrived. */
  async during(uuids: readonly string[], send: () => Promise<SendOutcome>): Promise<SendOutcome> {
    const earlier = await this.getAll();
    await this.database.executeTogether(table.replace(uuids.map(uuid => ({ uuid }))));
    let outcome: SendOutcome | undefined;
    try {
      return (outcome = await send());
    } finally {
      if (outcome?.isSent) await this.forget(uuids);
      else if (!outcome?.mayHaveArrived) await this.forget(uuids.filter(uuid => !earlier.has(uuid)));
    }
  }

  /** Shows an error instead of rejecting, because the documents have been sent, moved or deleted all the same. */
  async forget(uuids: readonly string[]): Promise<void> {
    await this.database.executeTogether([table.deleteWhere('uuid', uuids)]).catch(this.toasts.reportError);
  }
}
