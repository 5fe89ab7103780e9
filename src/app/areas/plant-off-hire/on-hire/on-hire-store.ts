import { inject, Service } from '@angular/core';
import type { Rows } from '../../../infrastructure/database/sql';
import type { Given } from '../../../infrastructure/database/table';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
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
import { isStillLocked } from './plant-lock';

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
      const before = new Map([...offHires, ...stored].map(record => [record.id, record]));
      const records = entries.map(entry => recordOf(entry, before.get(String(entry.id))));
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
function recordOf({ deliveryNote, details, ...entry }: OnHireEntry, before?: Delivery): Given<Delivery> {
  return {
    ...entry,
    poNumber: entry.poNumber ?? '',
    _isOffHirePlant: true,
    _isLocked: !!before && isStillLocked(before, entry.purchaseDeliveryRowVersion ?? 0),
    deliveryNote: deliveryNote ? Object.assign(new DeliveryNote(), deliveryNote) : before?.deliveryNote,
    details: details.map(line => ({
      ...line,
      isPlantHire: deliveryLineTable.read(deliveryLineTable.write(line)).isPlantHire,
    })),
  };
}
