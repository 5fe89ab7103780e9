import { CompanyRecords } from '../local-storage/company-records';

/** What customer and supplier accounts are found by. */
export abstract class AccountRecords<T extends object> extends CompanyRecords<T> {
  /** Of any company. */
  async getOne(uuid: string): Promise<T | null> {
    const [row] = await this.database.executeSQL(`SELECT * FROM ${this.table.name} WHERE uuid = ?`, uuid);
    return row ? this.table.read(row) : null;
  }

  /** Ids are compared by value: orders keep them as text, the back office sends numbers. */
  getOneByBrimleyId(id: string | number): Promise<T | null> {
    return this.getFirstWhere('id = ?', String(id));
  }

  getOneByAccountReference(accountReference: string): Promise<T | null> {
    return this.getFirstWhere('accountReference = ?', accountReference);
  }
}
