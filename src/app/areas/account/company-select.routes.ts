import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./company-select.page').then(m => m.CompanySelectPage) },
] satisfies Routes;
