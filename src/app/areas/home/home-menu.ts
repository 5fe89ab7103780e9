import { OutboxMode } from '../../infrastructure/enums/documents';
import type { MarloCompanyService } from '../../services/account/marlo-company.service';
import type { MarloIdentityService } from '../../services/account/marlo-identity.service';

export interface MenuItem {
  heading: string;
  description: string;
  picture: string;
  path: string;
  shown?: boolean;
  disabled?: boolean;
  /** The list that the outbox opens with. */
  outboxMode?: OutboxMode;
}

export interface MenuGroup {
  title: string;
  shown: boolean;
  items: MenuItem[];
}

export type Sections = ReturnType<typeof sectionsFor>;

/** The menu groups allowed by the user's rights and the back office's version. Computed once per visit to the page. */
export function sectionsFor(user: MarloIdentityService, server: MarloCompanyService) {
  const shouldRenderLabourSection = server.serverSupportsTimeSheets() && user.userHasGlobalTimeSheetAccess();
  const shouldRenderOrderProcessingSection =
    user.userHasGlobalPurchaseOrderAccess() || user.userHasGlobalDeliveriesAccess();
  const shouldRenderContractEnquirySection =
    server.serverSupportsContractEnquiries() && user.userHasGlobalContractEnquiryAccess();
  return {
    shouldRenderDiarySection:
      (server.serverSupportsDiary() && user.userHasGlobalDiaryAccess()) ||
      (server.serverSupportsOpportunities() && user.userHasGlobalOpportunityAccess()) ||
      (server.serverSupportsTasks() && user.userHasGlobalTasksAccess()),
    shouldRenderApprovalsSection: server.serverSupportsApprovals() && user.userHasGlobalApprovalsAccess(),
    shouldRenderLabourSection,
    shouldRenderOrderProcessingSection,
    canDoPlantHire: server.serverSupportsPlantHire() && user.userHasGlobalDeliveriesAccess(),
    shouldRenderContractEnquirySection,
    shouldRenderOutboundSection:
      shouldRenderContractEnquirySection || shouldRenderLabourSection || shouldRenderOrderProcessingSection,
  };
}

/** The feature menu. `isOpen`: signed in and not locked out. Enquiries and the outbox are shown regardless. */
export function menuFor(
  sections: Sections,
  isOpen: boolean,
  user: MarloIdentityService,
  server: MarloCompanyService,
): MenuGroup[] {
  const hasTasks = server.serverSupportsTasks() && user.userHasCompanyTasksAccess() && user.userHasGlobalTasksAccess();
  const groups: MenuGroup[] = [
    {
      title: 'Project Tasks',
      shown: isOpen && sections.shouldRenderDiarySection,
      items: [
        {
          heading: 'My Diary',
          description: 'View / Manage diary entries',
          picture: 'diary.png',
          path: '/diary',
          shown: user.userHasCompanyDiaryAccess() && user.userHasGlobalDiaryAccess(),
        },
        {
          heading: 'Opportunities',
          description: 'Manage opportunities',
          picture: 'opportunities.png',
          path: '/opportunities',
          shown: user.userHasCompanyOpportunityAccess() && user.userHasGlobalOpportunityAccess(),
        },
        {
          heading: 'Quotations',
          description: 'Manage Tasks related to Quotations',
          picture: 'quotes.png',
          path: '/quotes',
          shown: hasTasks,
        },
        {
          heading: 'Contracts',
          description: 'Manage Tasks related to Contracts',
          picture: 'contracts.png',
          path: '/contracts',
          shown: hasTasks,
        },
      ],
    },
    {
      title: 'Document Approval',
      shown: isOpen && sections.shouldRenderApprovalsSection,
      items: [
        {
          heading: 'Document List',
          description: 'Manage the status of your documents',
          picture: 'approvals.png',
          path: '/approvals',
        },
      ],
    },
    {
      title: 'Labour Management',
      shown: isOpen && sections.shouldRenderLabourSection,
      items: [
        disabledUnless(user.userHasCompanyTimeSheetAccess(), {
          heading: 'Time Sheets',
          description: 'Create or amend time sheets',
          picture: 'time.png',
          path: '/time-sheets',
        }),
      ],
    },
    {
      title: 'Order Processing',
      shown: isOpen && sections.shouldRenderOrderProcessingSection,
      items: [
        disabledUnless(user.userHasCompanyPurchaseOrderAccess(), {
          heading: 'Purchase Orders',
          description: 'Create or amend purchase orders',
          picture: 'purchase-order.png',
          path: '/purchase-orders',
          shown: user.userHasGlobalPurchaseOrderAccess() && server.serverSupportsPurchaseOrders(),
        }),
        {
          heading: 'Record Delivery',
          description: 'Manage delivery notes',
          picture: 'delivery.png',
          path: '/deliveries',
          shown: user.userHasGlobalDeliveriesAccess(),
        },
        {
          heading: 'Off-Hire Plant',
          description: 'Manage Plant currently on hire',
          picture: 'plant.png',
          path: '/plant',
          shown: sections.canDoPlantHire,
        },
      ],
    },
    {
      title: 'Contract Enquiry',
      shown: sections.shouldRenderContractEnquirySection,
      items: [
        disabledUnless(user.userHasCompanyContractEnquiryAccess(), {
          heading: 'Contract Enquiry',
          description: 'View high-level Contract information',
          picture: 'contract-enquiry.png',
          path: '/contract-enquiry',
        }),
      ],
    },
    {
      title: 'Outbound',
      shown: sections.shouldRenderOutboundSection,
      items: [
        {
          heading: 'Outbox',
          description: 'Send items to Brimley',
          picture: 'outbox.png',
          path: '/outbox',
          outboxMode: OutboxMode.outbox,
        },
        {
          heading: 'Sent Items',
          description: 'See items sent to Brimley',
          picture: 'sent.png',
          path: '/outbox',
          outboxMode: OutboxMode.sentItems,
        },
      ],
    },
  ];
  return groups
    .filter(group => group.shown)
    .map(group => ({ ...group, items: group.items.filter(({ shown = true }) => shown) }));
}

/** Disables the item if the current company does not offer the feature. */
function disabledUnless(isOffered: boolean, item: MenuItem): MenuItem {
  return isOffered ? item : { ...item, description: 'Unavailable for this Company', disabled: true };
}
