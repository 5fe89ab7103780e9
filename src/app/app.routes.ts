import type { Routes } from '@angular/router';
import { HomePage } from './areas/home/home.page';
import { developmentRoutes } from './development.routes';
import { startUpAgain, waitForStartUp } from './start-up.guard';

const contractEnquiries = () => import('./areas/contract-enquiries/contract-enquiries.routes');
const contracts = () => import('./areas/tasks/contracts.routes');
const deliveries = () => import('./areas/deliveries/deliveries.routes');
const plantOffHire = () => import('./areas/plant-off-hire/plant-off-hire.routes');
const settings = () => import('./areas/settings/settings.routes');

const pages: Routes = [
  ...developmentRoutes,
  { path: 'approvals', loadChildren: () => import('./areas/approvals/approvals.routes') },
  { path: 'company-select', loadChildren: () => import('./areas/account/company-select.routes') },
  { path: 'contract-enquiry', loadChildren: contractEnquiries },
  { path: 'contracts', loadChildren: contracts },
  { path: 'contract-select', loadChildren: () => import('./areas/default-contract/default-contract.routes') },
  { path: 'diary', loadChildren: () => import('./areas/diary/diary.routes') },
  { path: 'deliveries', loadChildren: deliveries },
  { path: 'login', loadChildren: () => import('./areas/account/login.routes') },
  { path: 'opportunities', loadChildren: () => import('./areas/opportunities/opportunities.routes') },
  { path: 'outbox', loadChildren: () => import('./areas/outbox/outbox.routes') },
  { path: 'plant', loadChildren: plantOffHire },
  { path: 'purchase-orders', loadChildren: () => import('./areas/purchase-orders/purchase-orders.routes') },
  { path: 'tasks', loadChildren: () => import('./areas/tasks/tasks.routes') },
  { path: 'tabs', loadChildren: () => import('./tabs.routes') },
  { path: 'time-sheets', loadChildren: () => import('./areas/time-sheets/time-sheets.routes') },
  { path: 'quotes', loadChildren: contracts },
  { path: 'settings', loadChildren: settings },
  // These pages are also available without a prefix: the lists and the outbox open some of them that way.
  { path: '', loadChildren: contractEnquiries },
  { path: '', loadChildren: deliveries },
  { path: '', loadChildren: plantOffHire },
  { path: '', loadChildren: settings },
];

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  { path: 'home', component: HomePage, canActivate: [startUpAgain] },
  ...pages.map(page => ({ ...page, canActivate: [waitForStartUp] })),
  { path: '**', redirectTo: 'home' },
];
