import { inject } from '@angular/core';
import {
  PurchaseOrder,
  PurchaseOrderLine,
  purchaseOrderLineTable,
  purchaseOrderTable,
} from '../../app/areas/purchase-orders/order/purchase-order';
import { PurchaseOrderStore } from '../../app/areas/purchase-orders/order/purchase-order-store';
import type { Table } from '../../app/infrastructure/database/table';
import { Company } from '../../app/services/account/company';
import { MarloCompanyService } from '../../app/services/account/marlo-company.service';
import { MarloDatabaseService } from '../../app/services/database/marlo-database.service';
import { Photo, photoTable } from '../../app/services/document/photo';
import { type BareTable, BareWrites } from './bare-writes';
import { type Comparison, millisecondsOf } from './comparison';

const picture = `data:image/jpeg;base64,${'PhotoOfTheGate+'.repeat(40_000)}`;

/** A new order of 200 lines with 20 photos of 600 kB each. */
export function savingAnOrder(): Comparison {
  const database = inject(MarloDatabaseService);
  const store = inject(PurchaseOrderStore);
  const bareWrites = new BareWrites();
  const company = new Company();
  inject(MarloCompanyService).setCurrentCompany(company);

  const newOrder = () => {
    const order = Object.assign(new PurchaseOrder(), { companyUuid: company.uuid, allLines: lines(200) });
    const photos = Array.from({ length: 20 }, () =>
      Object.assign(new Photo(), { documentUuid: order.uuid, imageData: picture }),
    );
    return { order, photos };
  };

  return {
    ours: async () => {
      const { order, photos } = newOrder();
      const time = await millisecondsOf(() => store.saveOne(order, photos));
      await store.deleteAll([order.uuid]);
      return time;
    },
    bare: async () => {
      const { order, photos } = newOrder();
      return bareWrites.write(
        await bare(database, purchaseOrderTable, [order]),
        await bare(database, purchaseOrderLineTable, order.allLines),
        await bare(database, photoTable, photos),
      );
    },
  };
}

function lines(count: number): PurchaseOrderLine[] {
  return Array.from({ length: count }, (_, i) =>
    Object.assign(new PurchaseOrderLine(), {
      contractId: 'contract',
      itemReference: `ITEM${i}`,
      description: `Concrete blocks for the plinth, delivery ${i}`,
      quantity: i,
      price: 14.2,
      netTotal: i * 14.2,
    }),
  );
}

/** The table as the app has it, with these records. */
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
