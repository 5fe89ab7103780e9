import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { number, optional } from '../body.ts';
import { type Area, message } from '../message.ts';

export interface User {
  /** The relay's own id of the user. */
  id: string;
  loginName: string;
  password: string;
  about: string;
  /** A blocked user can't sign in, and a device signed in before is turned away. */
  blocked: boolean;
  emailAddress: string;
  companyIds: number[];
  settings: UserSettings;
}

/** The user's rights in the back office, which sends only those that are set. */
export interface UserSettings {
  staffReference: string;
  name: string;
  purchaseOrdersEnabled?: boolean;
  timeSheetsEnabled?: boolean;
  purchaseDeliveriesEnabled?: boolean;
  enquiriesEnabled?: boolean;
  diaryEnabled?: boolean;
  opportunitiesEnabled?: boolean;
  tasksEnabled?: boolean;
  authorisationsEnabled?: boolean;
  mobileEnhancedSecurity?: boolean;
  mobileHasContinuousOnlineAccess?: boolean;
}

export const usersArea: Area = {
  [Endpoint.whoAmI]: message({ companyId: optional(number) }, ({ body, device: { user }, office }) => {
    if (body.companyId !== undefined) office.companyFor(user, body.companyId);
    return { currentUserSettings: user.settings };
  }),
};

export function sampleUsers(): User[] {
  return [
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a01',
      loginName: 'sarah',
      password: 'hard-hat-1',
      about: 'contracts manager: every right, two companies',
      blocked: false,
      emailAddress: 'sarah.whitmore@aldercote.example',
      companyIds: [1, 2],
      settings: {
        staffReference: 'SWHITMORE',
        name: 'Sarah Whitmore',
        purchaseOrdersEnabled: true,
        timeSheetsEnabled: true,
        purchaseDeliveriesEnabled: true,
        enquiriesEnabled: true,
        diaryEnabled: true,
        opportunitiesEnabled: true,
        tasksEnabled: true,
        authorisationsEnabled: true,
        mobileEnhancedSecurity: false,
        mobileHasContinuousOnlineAccess: true,
      },
    },
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a02',
      loginName: 'tom',
      password: 'hard-hat-2',
      about: 'foreman: deliveries and time sheets of one company',
      blocked: false,
      emailAddress: 'tom.barker@aldercote.example',
      companyIds: [1],
      settings: { staffReference: 'TBARKER', name: 'Tom Barker', timeSheetsEnabled: true },
    },
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a07',
      loginName: 'daniel',
      password: 'hard-hat-7',
      about: 'site manager: orders, and approves beside Sarah',
      blocked: false,
      emailAddress: 'daniel.hepworth@aldercote.example',
      companyIds: [1],
      settings: {
        staffReference: 'DHEPWORTH',
        name: 'Daniel Hepworth',
        purchaseOrdersEnabled: true,
        purchaseDeliveriesEnabled: true,
        diaryEnabled: true,
        tasksEnabled: true,
        authorisationsEnabled: true,
      },
    },
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a03',
      loginName: 'kevin',
      password: 'hard-hat-3',
      about: 'has left the company: blocked',
      blocked: true,
      emailAddress: 'kevin.marsh@aldercote.example',
      companyIds: [1],
      settings: { staffReference: 'KMARSH', name: 'Kevin Marsh', purchaseOrdersEnabled: true },
    },
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a04',
      loginName: 'priya',
      password: 'hard-hat-4',
      about: 'new starter: no company yet',
      blocked: false,
      emailAddress: 'priya.nair@aldercote.example',
      companyIds: [],
      settings: { staffReference: 'PNAIR', name: 'Priya Nair', diaryEnabled: true },
    },
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a05',
      loginName: 'helen',
      password: 'hard-hat-5',
      about: 'buyer: all but time sheets, in a company with 5,000 contracts',
      blocked: false,
      emailAddress: 'helen.garside@thornholme.example',
      companyIds: [3],
      settings: {
        staffReference: 'E1030',
        name: 'Helen Garside',
        purchaseOrdersEnabled: true,
        purchaseDeliveriesEnabled: true,
        enquiriesEnabled: true,
        diaryEnabled: true,
        opportunitiesEnabled: true,
        tasksEnabled: true,
        authorisationsEnabled: true,
      },
    },
    {
      id: '5b1f6c1e-3a57-4a0e-9a55-0c6f0e2d1a06',
      loginName: 'ellie',
      password: 'hard-hat-6',
      about: 'joiner: her own hours, at rates that she does not see',
      blocked: false,
      emailAddress: 'ellie.fairburn@aldercote.example',
      companyIds: [4],
      settings: { staffReference: 'EFAIRBURN', name: 'Ellie Fairburn', timeSheetsEnabled: true },
    },
  ];
}
