import { inject, Service } from '@angular/core';
import type { Rows } from '../../../infrastructure/database/sql';
import type { Given } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import { childrenMatchedBy, type DownloadedList, recordsMatchedBy } from '../../../services/relay/downloaded-list';
import { MarloDownloadService } from '../../../services/relay/marlo-download.service';
import {
  type Delivery,
  type DeliveryLine,
  deliveryLineTable,
  DeliveryNote,
  deliveryNoteTable,
  deliveryTable,
  plantOffHireTable,
} from '../../deliveries/delivery/delivery';
import { DeliveryDocuments } from '../../deliveries/delivery/delivery-documents';

type OnHireEntry = Omit<Given<Delivery>, 'deliveryNote' | 'details'> & {
  readonly deliveryNote?: Pick<DeliveryNote, 'note' | 'queryFlag'> | null;
  readonly details: readonly Given<DeliveryLine>[];
};

/** The current company's plant on hire, as of the last download. */
@Service()
export class OnHireStore extends DeliveryDocuments {
  private readonly downloads = inject(MarloDownloadService);
  protected readonly table = deliveryTable;
  protected readonly children = { details: deliveryLineTable, deliveryNote: deliveryNoteTable };
  protected override readonly among = 'isOffHirePlant = 1';

  private readonly list: DownloadedList<OnHireEntry> = {
    name: 'Plant On Hire',
    endpoint: Endpoint.getOnHirePlant,
    member: 'deliveriesOnHire',
    nested: [{ member: 'details' }],
    rows: async (entries, download) => {
      const among: Rows = { condition: `companyUuid = ? AND ${this.among}`, values: [download.company.uuid] };
      const stored = await this.readChildren(await this.database.read(this.table, among));
      const sent = { condition: 'companyUuid = ? AND hasBeenSent = 1', values: [download.company.uuid] };
      const offHires = await this.database.read(plantOffHireTable, sent);
      // If the last download lacked some plant, the lock has to come from the off-hire that was sent.
      const locks = offHires.map(offHire => withChanges(offHire, { _isLocked: true }));
      const known = new Map([...locks, ...stored].map(record => [record.id, record]));
      const records = entries.map(entry => recordOf(entry, known.get(String(entry.id))));
      return recordsMatchedBy('id', this.table, { among, children: childRows })(records, download);
    },
  };

  /** Rejects if the list can't be downloaded or stored; the error has already been shown. */
  download(): Promise<void> {
    return this.downloads.download(this.list);
  }
}

const childRows = [
  childrenMatchedBy(['id'], deliveryLineTable, ({ details }: Given<Delivery>) => details),
  childrenMatchedBy([], deliveryNoteTable, ({ deliveryNote }: Given<Delivery>) => deliveryNote && [deliveryNote]),
];

/** A record that is received without a note keeps its old one. */
function recordOf({ deliveryNote, details, ...entry }: OnHireEntry, stored?: Delivery): Given<Delivery> {
  return {
    ...entry,
    poNumber: entry.poNumber ?? '',
    _isOffHirePlant: true,
    _isLocked: !!stored && staysLocked(stored, entry),
    deliveryNote: deliveryNote ? Object.assign(new DeliveryNote(), deliveryNote) : stored?.deliveryNote,
    details: details.map(line => ({
      ...line,
      isPlantHire: deliveryLineTable.read(deliveryLineTable.write(line)).isPlantHire,
    })),
  };
}

/**
 * Whether plant stays locked after a download. The lock ends when the back office has processed the off-hire, which
 * raises the version. An off-hire that the user moved to Sent Items may have been processed long ago, so its lock ends
 * with any download.
 */
function staysLocked(
  stored: Delivery,
  { purchaseDeliveryRowVersion }: Pick<OnHireEntry, 'purchaseDeliveryRowVersion'>,
) {
  const isNewer = (purchaseDeliveryRowVersion ?? 0) > stored.purchaseDeliveryRowVersion;
  return stored._isLocked && !stored._wasMovedManually && !isNewer;
}
