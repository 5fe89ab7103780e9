import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./time-sheet-list.page').then(m => m.TimeSheetListPage) },
] satisfies Routes;
