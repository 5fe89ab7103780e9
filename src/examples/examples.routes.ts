import type { Routes } from '@angular/router';

export const developmentRoutes: Routes = [
  { path: 'examples', loadComponent: () => import('./examples.page').then(m => m.ExamplesPage) },
  {
    path: 'examples/database',
    loadComponent: () => import('./database-examples.page').then(m => m.DatabaseExamplesPage),
  },
];
