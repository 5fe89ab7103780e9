import { immerable } from 'immer';

/** Which of the current company's data to delete from this device. */
export class CompanyCleanUpSetting {
  static readonly [immerable] = true;
  cleanContractEnquiry = true;
  cleanDeliveryOrders = true;
  cleanContracts = true;
  cleanEmployees = true;
  cleanSites = true;
  cleanSuppliers = true;
  cleanTasks = true;
  cleanVatRates = true;
  cleanUnitsOfMeasure = true;
  cleanRelayErrors = false;
  cleanOutboxDelivery = false;
  cleanOutboxPlantHire = false;
  cleanOutboxTimeSheets = false;
  cleanOutboxPurchaseOrders = false;
  cleanSentDeliveries = true;
  cleanSentPlantHire = true;
  cleanSentTimeSheets = true;
  cleanSentPurchaseOrders = true;

  /** Whether fields will have nothing to choose from until their lists are downloaded again. */
  get emptiesLists(): boolean {
    return (
      this.cleanSites ||
      this.cleanContracts ||
      this.cleanEmployees ||
      this.cleanSuppliers ||
      this.cleanVatRates ||
      this.cleanUnitsOfMeasure ||
      this.cleanTasks
    );
  }
}

export type CleanUpChoice = Exclude<keyof CompanyCleanUpSetting, 'emptiesLists'>;
