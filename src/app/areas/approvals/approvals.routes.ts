import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./approvals-list.page').then(m => m.ApprovalsListPage) },
] satisfies Routes;
