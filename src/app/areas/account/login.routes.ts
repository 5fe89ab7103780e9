import type { Routes } from '@angular/router';
import { pageIsNotLocked } from '../../services/app/page-lock';

export default [
  {
    path: '',
    loadComponent: () => import('./login.page').then(m => m.LoginPage),
    canDeactivate: [pageIsNotLocked],
  },
] satisfies Routes;
