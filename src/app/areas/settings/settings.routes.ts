import type { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./settings.page').then(m => m.SettingsPage) },
  {
    path: 'clean',
    loadComponent: () => import('./storage-cleaner/storage-cleaner.page').then(m => m.StorageCleanerPage),
  },
] satisfies Routes;
