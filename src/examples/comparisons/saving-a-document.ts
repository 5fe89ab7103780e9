import { inject } from '@angular/core';
import { Delivery, DeliveryLine, deliveryLineTable, deliveryTable } from '../../app/areas/deliveries/delivery/delivery';
import { DeliveryStore } from '../../app/areas/deliveries/delivery/delivery-store';
import {
  PurchaseOrder,
  PurchaseOrderLine,
  purchaseOrderLineTable,
  purchaseOrderTable,
} from '../../app/areas/purchase-orders/order/purchase-order';
import { PurchaseOrderStore } from '../../app/areas/purchase-orders/order/purchase-order-store';
import {
  TimeSheet,
  TimeSheetLine,
  timeSheetLineTable,
  timeSheetTable,
} from '../../app/areas/time-sheets/sheet/time-sheet';
import { TimeSheetStore } from '../../app/areas/time-sheets/sheet/time-sheet-store';
import type { Table } from '../../app/infrastructure/database/table';
import { Company } from '../../app/services/account/company';
import { MarloCompanyService } from '../../app/services/account/marlo-company.service';
import { MarloDatabaseService } from '../../app/services/database/marlo-database.service';
import type { DocumentStore, StoredDocument } from '../../app/services/document/document-store';
import { Photo, photoTable } from '../../app/services/document/photo';
import { type BareTable, BareWrites } from './bare-writes';
import { type Comparison, millisecondsOf } from './comparison';

const picture = `data:image/jpeg;base64,${'PhotoOfTheGate+'.repeat(40_000)}`;

/** A new order of 200 lines with 20 photos of 600 kB each. */
export function savingAnOrder(): Comparison {
  return saving(inject(PurchaseOrderStore), purchaseOrderTable, purchaseOrderLineTable, companyUuid => {
    const allLines = twoHundred(i =>
      Object.assign(new PurchaseOrderLine(), {
        contractId: 'contract',
        itemReference: `ITEM${i}`,
        description: `Concrete blocks for the plinth, delivery ${i}`,
        quantity: i,
        price: 14.2,
        netTotal: i * 14.2,
      }),
    );
    return { document: Object.assign(new PurchaseOrder(), { companyUuid, allLines }), lines: allLines };
  });
}

/** The same of a time sheet. */
export function savingATimeSheet(): Comparison {
  return saving(inject(TimeSheetStore), timeSheetTable, timeSheetLineTable, companyUuid => {
    const lines = twoHundred(i =>
      Object.assign(new TimeSheetLine(), {
        contractId: 'contract',
        itemReference: `ITEM${i}`,
        description: `Groundworkers on the plinth, day ${i}`,
        hours: i / 4,
        rate: 24.6,
        total: (i / 4) * 24.6,
      }),
    );
    return { document: Object.assign(new TimeSheet(), { companyUuid, lines }), lines };
  });
}

/** The same of a delivery. */
export function savingADelivery(): Comparison {
  return saving(inject(DeliveryStore), deliveryTable, deliveryLineTable, companyUuid => {
    const details = twoHundred(i =>
      Object.assign(new DeliveryLine(), {
        poLineId: String(i),
        description: `Concrete blocks for the plinth, delivery ${i}`,
        quantityOrdered: i,
        quantityDeliveredThis: i / 2,
      }),
    );
    return { document: Object.assign(new Delivery(), { companyUuid, details }), lines: details };
  });
}

function saving<T extends StoredDocument, L extends object>(
  store: DocumentStore<T>,
  table: Table<T>,
  lineTable: Table<L>,
  create: (companyUuid: string) => { document: T; lines: readonly L[] },
): Comparison {
  const database = inject(MarloDatabaseService);
  const bareWrites = new BareWrites();
  const company = new Company();
  inject(MarloCompanyService).setCurrentCompany(company);
  const photosOf = ({ uuid: documentUuid }: T) =>
    Array.from({ length: 20 }, () => Object.assign(new Photo(), { documentUuid, imageData: picture }));

  return {
    ours: async () => {
      const { document } = create(company.uuid);
      const photos = photosOf(document);
      const time = await millisecondsOf(() => store.saveOne(document, photos));
      await store.deleteAll([document.uuid]);
      return time;
    },
    bare: async () => {
      const { document, lines } = create(company.uuid);
      return bareWrites.write(
        await bare(database, table, [document]),
        await bare(database, lineTable, lines),
        await bare(database, photoTable, photosOf(document)),
      );
    },
  };
}

function twoHundred<L>(create: (i: number) => L): L[] {
  return Array.from({ length: 200 }, (_, i) => create(i));
}

/** The app's own table, with these records. */
async function bare<T extends object>(
  database: MarloDatabaseService,
  table: Table<T>,
  records: readonly T[],
): Promise<BareTable> {
  const [schema] = await database.executeSQL('SELECT sql FROM sqlite_master WHERE name = ?', table.name);
  const columns = await database.executeSQL(`SELECT name FROM pragma_table_info('${table.name}')`);
  const rows = records.map(record => table.write(record));
  return {
    name: table.name,
    definition: String(schema!['sql']),
    rows: rows.map(row => columns.map(({ name }) => row[String(name)] ?? null)),
  };
}
