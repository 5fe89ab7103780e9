import type { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import type { CleanUpChoice } from './company-clean-up-setting';

export interface CleanUpRow {
  readonly choice: CleanUpChoice;
  readonly label: string;
  readonly about?: string;
  /** Exists only on this device. */
  readonly isUnsent?: boolean;
}

export interface CleanUpSection {
  readonly title: string;
  readonly rows: readonly CleanUpRow[];
}

/** The choices that this user is offered. Others keep their default from `CompanyCleanUpSetting`. */
export function cleanUpSections(user: MarloIdentityService): CleanUpSection[] {
  const canDoTimeSheets = user.mayUse('timeSheets');
  const canDoPurchaseOrders = user.mayUse('purchaseOrders');
  const canDoEnquiries = user.mayUse('contractEnquiries');
  if (!canDoTimeSheets && !canDoPurchaseOrders && !canDoEnquiries) return [{ title: 'Items to Clean', rows: [] }];

  const where = (isOffered: boolean, ...rows: CleanUpRow[]) => (isOffered ? rows : []);
  return [
    {
      title: 'Items to Clean',
      rows: [
        ...where(canDoEnquiries, { choice: 'cleanContractEnquiry', label: 'Contract Enquiry Data' }),
        {
          choice: 'cleanDeliveryOrders',
          label: 'Order List',
          about: 'The list of Purchase Orders you can record a Delivery against',
        },
        { choice: 'cleanContracts', label: 'Contracts' },
        { choice: 'cleanEmployees', label: 'Employees' },
        ...where(
          canDoPurchaseOrders,
          { choice: 'cleanSites', label: 'Sites' },
          { choice: 'cleanSuppliers', label: 'Suppliers' },
          // Users without purchase orders can't keep their tasks. The next visit to a task list downloads it again.
          { choice: 'cleanTasks', label: 'Tasks' },
          { choice: 'cleanVatRates', label: 'VAT Rates' },
          { choice: 'cleanUnitsOfMeasure', label: 'Units of Measure' },
        ),
      ],
    },
    { title: 'Error Logs', rows: [{ choice: 'cleanRelayErrors', label: 'Clear Error Log' }] },
    {
      title: 'Outbox',
      rows: [
        { choice: 'cleanOutboxDelivery', label: 'Deliveries', isUnsent: true },
        { choice: 'cleanOutboxPlantHire', label: 'Plant Hire', isUnsent: true },
        ...where(canDoTimeSheets, { choice: 'cleanOutboxTimeSheets', label: 'Time Sheets', isUnsent: true }),
        ...where(canDoPurchaseOrders, {
          choice: 'cleanOutboxPurchaseOrders',
          label: 'Purchase Orders',
          isUnsent: true,
        }),
      ],
    },
    {
      title: 'Sent Items',
      rows: [
        { choice: 'cleanSentDeliveries', label: 'Deliveries' },
        { choice: 'cleanSentPlantHire', label: 'Plant Hire' },
        ...where(canDoTimeSheets, { choice: 'cleanSentTimeSheets', label: 'Time Sheets' }),
        ...where(canDoPurchaseOrders, { choice: 'cleanSentPurchaseOrders', label: 'Purchase Orders' }),
      ],
    },
  ];
}
