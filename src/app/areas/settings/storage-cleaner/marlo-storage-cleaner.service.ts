import { inject, Service } from '@angular/core';
import type { Statement } from '../../../infrastructure/database/sql';
import { TableName } from '../../../infrastructure/enums/table-name';
import type { Company } from '../../../services/account/company';
import type { CompanyRecords } from '../../../services/account/company-records';
import { MarloCompanyService, type RefreshStamps } from '../../../services/account/marlo-company.service';
import { MarloDatabaseService } from '../../../services/database/marlo-database.service';
import { usedByAny } from '../../../services/document/records-in-use';
import { contractTable } from '../../../services/reference/contract';
import { MarloContractService } from '../../../services/reference/marlo-contract.service';
import { MarloEmployeeService } from '../../../services/reference/marlo-employee.service';
import { MarloSiteService } from '../../../services/reference/marlo-site.service';
import { MarloSupplierService } from '../../../services/reference/marlo-supplier.service';
import { MarloUOMService } from '../../../services/reference/marlo-uom.service';
import { MarloVatRateService } from '../../../services/reference/marlo-vat-rate.service';
import { MarloRelayErrorService } from '../../../services/relay/marlo-relay-error.service';
import { MarloContractEnquiryService } from '../../contract-enquiries/enquiry/marlo-contract-enquiry.service';
import { DeliveryStore } from '../../deliveries/delivery/delivery-store';
import { MarloDeliveryOrderService } from '../../deliveries/orders/marlo-delivery-order.service';
import { PlantOffHireStore } from '../../plant-off-hire/off-hire/plant-off-hire-store';
import { PurchaseOrderStore } from '../../purchase-orders/order/purchase-order-store';
import { TaskStore } from '../../tasks/list/task-store';
import { TimeSheetStore } from '../../time-sheets/sheet/time-sheet-store';
import type { CleanUpChoice, CompanyCleanUpSetting } from './company-clean-up-setting';

/** The user's own employee record must stay: it says whether the account is locked. */
const isUser = `staffReference COLLATE NOCASE IN (SELECT brimleyUserId FROM ${TableName.identity})`;
const isDefaultContract = `uuid IN (SELECT defaultContractId FROM ${TableName.company})`;

interface CleanedList {
  readonly choice: CleanUpChoice;
  readonly store: Pick<CompanyRecords<object>, 'stamp' | 'deletionWhere'>;
  /** SQL condition for records that stay. */
  readonly except?: string;
}

/** Frees space on the device. */
@Service()
export class MarloStorageCleanerService {
  private readonly companies = inject(MarloCompanyService);
  private readonly database = inject(MarloDatabaseService);
  private readonly tasks = inject(TaskStore);

  private readonly documents = [
    { store: inject(DeliveryStore), unsent: 'cleanOutboxDelivery', sent: 'cleanSentDeliveries' },
    { store: inject(PlantOffHireStore), unsent: 'cleanOutboxPlantHire', sent: 'cleanSentPlantHire' },
    { store: inject(TimeSheetStore), unsent: 'cleanOutboxTimeSheets', sent: 'cleanSentTimeSheets' },
    { store: inject(PurchaseOrderStore), unsent: 'cleanOutboxPurchaseOrders', sent: 'cleanSentPurchaseOrders' },
  ] as const;

  private readonly lists: readonly CleanedList[] = [
    { choice: 'cleanContractEnquiry', store: inject(MarloContractEnquiryService) },
    {
      choice: 'cleanContracts',
      store: inject(MarloContractService),
      except: `${usedByAny.contracts} OR ${isDefaultContract}`,
    },
    { choice: 'cleanEmployees', store: inject(MarloEmployeeService), except: `${usedByAny.employees} OR ${isUser}` },
    { choice: 'cleanSites', store: inject(MarloSiteService) },
    { choice: 'cleanSuppliers', store: inject(MarloSupplierService), except: usedByAny.suppliers },
    { choice: 'cleanVatRates', store: inject(MarloVatRateService), except: usedByAny.vatRates },
    { choice: 'cleanUnitsOfMeasure', store: inject(MarloUOMService) },
    { choice: 'cleanDeliveryOrders', store: inject(MarloDeliveryOrderService) },
    { choice: 'cleanRelayErrors', store: inject(MarloRelayErrorService) },
  ];

  /** Deletes the chosen data of the current company in one transaction. If that fails, shows the error and rejects. */
  async clean(setting: CompanyCleanUpSetting): Promise<void> {
    const company = this.companies.requireCurrentCompany();
    const lists = this.lists.filter(({ choice }) => setting[choice]);
    // Cleaned lists count as never downloaded, even if some of their records had to stay.
    const stamps: RefreshStamps = setting.cleanContracts ? { quotesRefreshed: null } : {}; // quotations are contracts
    for (const { store } of lists) if (store.stamp) stamps[store.stamp] = null;
    await this.companies.store(company, stamps, [
      // Documents go first, so that records that only they used can go as well.
      ...this.documents.flatMap(({ store, unsent, sent }) => [
        ...(setting[unsent] ? store.deletionWhere('hasBeenSent = 0') : []),
        ...(setting[sent] ? store.deletionWhere('hasBeenSent = 1') : []),
      ]),
      ...lists.flatMap(({ store, except = 'FALSE' }) => store.deletionWhere(`(${except}) IS NOT TRUE`)),
      ...(setting.cleanContracts ? keepTimeOfVariations(company) : []),
      ...(setting.cleanTasks ? this.tasks.deletionOf(company) : []),
    ]);
    await this.database.compact();
  }
}

/** Contracts that had to stay still have their variations, which were downloaded with the list. */
function keepTimeOfVariations({ uuid, contractsRefreshed }: Company): Statement[] {
  const rows = { condition: 'companyUuid = ? AND variationsRefreshed IS NULL', values: [uuid] };
  return contractTable.updateWhere(rows, { variationsRefreshed: contractsRefreshed });
}
