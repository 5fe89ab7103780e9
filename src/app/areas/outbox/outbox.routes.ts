import type { Routes } from '@angular/router';
import { pageIsNotLocked } from '../../services/app/page-lock';

export default [
  {
    path: '',
    loadComponent: () => import('./outbox.page').then(m => m.OutboxPage),
    canDeactivate: [pageIsNotLocked],
  },
] satisfies Routes;
