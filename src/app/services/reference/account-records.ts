import { CompanyRecords, firstOf } from '../account/company-records';

/** Queries for customer and supplier accounts. */
export abstract class AccountRecords<T extends object> extends CompanyRecords<T> {
  /** Ids are compared by value: orders keep them as text, the back office sends numbers. */
  getOneByBrimleyId(id: string | number): Promise<T | null> {
    return firstOf(this.getWhere('id = ?', String(id)));
  }

  getOneByAccountReference(accountReference: string): Promise<T | null> {
    return firstOf(this.getWhere('accountReference = ?', accountReference));
  }
}
