import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./opportunity-list.page').then(m => m.OpportunityListPage) },
] satisfies Routes;
