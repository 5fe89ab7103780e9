import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./contract-select.page').then(m => m.ContractSelectPage) },
] satisfies Routes;
