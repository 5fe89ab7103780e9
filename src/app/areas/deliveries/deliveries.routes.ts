import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./order-list.page').then(m => m.OrderListPage) },
  { path: 'key', loadComponent: () => import('./colour-key/colour-key.page').then(m => m.ColourKeyPage) },
] satisfies Routes;
