import type { BrimleyServerVersion } from '../../infrastructure/enums/brimley-server-version';
import { UserTimeSheetPermission } from '../../infrastructure/enums/company-parameters';
import type { Company } from './company';
import type { Identity } from './identity';

/** What a user needs to open a feature. */
export interface Requirements {
  readonly right: keyof Identity;
  /** The back office must have at least this version. */
  readonly version?: keyof typeof BrimleyServerVersion;
  readonly isAllowedIn?: (company: Company) => boolean;
}

export const features = {
  approvals: { right: 'approvalsEnabled', version: 'approvals' },
  contractEnquiries: { right: 'contractEnquiriesEnabled', version: 'contractEnquiry' },
  deliveries: { right: 'purchaseDeliveriesEnabled' },
  diary: { right: 'diaryEnabled', version: 'diaryModule' },
  opportunities: { right: 'opportunitiesEnabled', version: 'opportunitiesModule' },
  plantHire: { right: 'purchaseDeliveriesEnabled', version: 'plantHire' },
  purchaseOrders: { right: 'purchaseOrdersEnabled', version: 'purchaseOrders' },
  tasks: { right: 'tasksEnabled', version: 'tasksModule' },
  timeSheets: {
    right: 'timeSheetsEnabled',
    version: 'timeSheets',
    isAllowedIn: ({ enterTimeSheets }) => enterTimeSheets === UserTimeSheetPermission.yes,
  },
} satisfies Record<string, Requirements>;

export type Feature = keyof typeof features;
