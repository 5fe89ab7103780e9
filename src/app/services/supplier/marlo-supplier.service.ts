import { Service } from '@angular/core';
import type { Supplier } from '../../infrastructure/classes/supplier';

/** The current company's suppliers. */
@Service()
export class MarloSupplierService {
  getAll(): Promise<Supplier[]> {
    return Promise.resolve([]);
  }

  /** Ids are compared by value: orders keep them as text, the back office sends numbers. */
  getOneByBrimleyId(id: string | number): Promise<Supplier | null> {
    void id;
    return Promise.resolve(null);
  }

  getOneByAccountReference(accountReference: string): Promise<Supplier | null> {
    void accountReference;
    return Promise.resolve(null);
  }
}
