import { OutboxMode } from '../../infrastructure/enums/documents';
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

/** The feature menu. Unless `isOpen` (signed in and not locked out), only enquiries and the outbox are shown. */
export function menuFor(user: MarloIdentityService, isOpen: boolean): MenuGroup[] {
  const hasTasks = user.mayUse('tasks');
  const hasTimeSheets = user.isOffered('timeSheets');
  // Checks only the user's rights, so that the outbox opens without a company and with an old back office.
  const hasOrders = user.hasRightTo('purchaseOrders') || user.hasRightTo('deliveries');
  const hasEnquiries = user.mayUse('contractEnquiries');
  const groups: MenuGroup[] = [
    {
      title: 'Project Tasks',
      shown: isOpen && (user.mayUse('diary') || user.mayUse('opportunities') || hasTasks),
      items: [
        {
          heading: 'My Diary',
          description: 'View / Manage diary entries',
          picture: 'diary.png',
          path: '/diary',
          shown: user.mayUse('diary'),
        },
        {
          heading: 'Opportunities',
          description: 'Manage opportunities',
          picture: 'opportunities.png',
          path: '/opportunities',
          // Not `mayUse`: older back offices offer them together with the diary.
          shown: user.hasRightTo('opportunities'),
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
      shown: isOpen && user.mayUse('approvals'),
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
      shown: isOpen && hasTimeSheets,
      items: [
        {
          heading: 'Time Sheets',
          description: user.mayUse('timeSheets') ? 'Create or amend time sheets' : 'Unavailable for this Company',
          picture: 'time.png',
          path: '/time-sheets',
          disabled: !user.mayUse('timeSheets'),
        },
      ],
    },
    {
      title: 'Order Processing',
      shown: isOpen && hasOrders,
      items: [
        {
          heading: 'Purchase Orders',
          description: 'Create or amend purchase orders',
          picture: 'purchase-order.png',
          path: '/purchase-orders',
          shown: user.mayUse('purchaseOrders'),
        },
        {
          heading: 'Record Delivery',
          description: 'Manage delivery notes',
          picture: 'delivery.png',
          path: '/deliveries',
          shown: user.mayUse('deliveries'),
        },
        {
          heading: 'Off-Hire Plant',
          description: 'Manage Plant currently on hire',
          picture: 'plant.png',
          path: '/plant',
          shown: user.mayUse('plantHire'),
        },
      ],
    },
    {
      title: 'Contract Enquiry',
      shown: hasEnquiries,
      items: [
        {
          heading: 'Contract Enquiry',
          description: 'View high-level Contract information',
          picture: 'contract-enquiry.png',
          path: '/contract-enquiry',
        },
      ],
    },
    {
      title: 'Outbound',
      shown: hasEnquiries || hasTimeSheets || hasOrders,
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
