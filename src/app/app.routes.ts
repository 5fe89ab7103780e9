import type { Routes } from '@angular/router';
import { developmentRoutes } from './development.routes';
import { HomePage } from './pages/home/home.page';
import { startedUp } from './start-up.guard';

const contractEnquiries = () => import('./pages/contract-enquiries/contract-enquiries.routes');
const contracts = () => import('./pages/contracts/contracts.routes');
const deliveries = () => import('./pages/deliveries/deliveries.routes');
const plantOffHire = () => import('./pages/plant-off-hire/plant-off-hire.routes');
const settings = () => import('./pages/settings/settings.routes');

const pages: Routes = [
  ...developmentRoutes,
  { path: 'approvals', loadChildren: () => import('./pages/approvals/approvals.routes') },
  { path: 'company-select', loadChildren: () => import('./pages/misc/company-select.routes') },
  { path: 'contract-enquiry', loadChildren: contractEnquiries },
  { path: 'contracts', loadChildren: contracts },
  { path: 'contract-select', loadChildren: () => import('./pages/misc/contract-select.routes') },
  { path: 'diary', loadChildren: () => import('./pages/diary/diary.routes') },
  { path: 'deliveries', loadChildren: deliveries },
  { path: 'login', loadChildren: () => import('./pages/misc/login.routes') },
  { path: 'opportunities', loadChildren: () => import('./pages/opportunities/opportunities.routes') },
  { path: 'outbox', loadChildren: () => import('./pages/outbox/outbox.routes') },
  { path: 'plant', loadChildren: plantOffHire },
  { path: 'purchase-orders', loadChildren: () => import('./pages/purchase-orders/purchase-orders.routes') },
  { path: 'tasks', loadChildren: () => import('./pages/tasks/tasks.routes') },
  { path: 'tabs', loadChildren: () => import('./pages/shared/tabs/tabs.routes') },
  { path: 'time-sheets', loadChildren: () => import('./pages/time-sheets/time-sheets.routes') },
  { path: 'quotes', loadChildren: contracts },
  { path: 'settings', loadChildren: settings },
  // Pages that also answer at the root: the lists and the outbox open some of them there.
  { path: '', loadChildren: contractEnquiries },
  { path: '', loadChildren: deliveries },
  { path: '', loadChildren: plantOffHire },
  { path: '', loadChildren: settings },
];

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  { path: 'home', component: HomePage },
  ...pages.map(page => ({ ...page, canActivate: [startedUp] })),
];
