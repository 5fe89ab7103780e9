import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./purchase-order-list.page').then(m => m.PurchaseOrderListPage) },
] satisfies Routes;
