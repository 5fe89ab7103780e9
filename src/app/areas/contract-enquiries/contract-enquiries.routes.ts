import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./enquiry-selector.page').then(m => m.EnquirySelectorPage) },
  { path: 'list', loadComponent: () => import('./list/contracts-list.page').then(m => m.ContractsListPage) },
  { path: 'summary/:id', loadComponent: () => import('./summary/summary.page').then(m => m.SummaryPage) },
] satisfies Routes;
