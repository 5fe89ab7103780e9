import type { Routes } from '@angular/router';

const tabExample = () => import('./tab-example.page').then(m => m.TabExamplePage);

export const developmentRoutes: Routes = [
  { path: 'examples', loadComponent: () => import('./examples.page').then(m => m.ExamplesPage) },
  {
    path: 'examples/database',
    loadComponent: () => import('./database-examples.page').then(m => m.DatabaseExamplesPage),
  },
  {
    path: 'examples/long-timeline',
    loadComponent: () => import('./long-timeline.page').then(m => m.LongTimelinePage),
  },
  {
    path: 'examples/comparisons/:name',
    loadComponent: () => import('./comparisons/comparison.page').then(m => m.ComparisonPage),
  },
  {
    path: 'example-tabs',
    loadComponent: () => import('../app/areas/document/tabs.component').then(m => m.TabsComponent),
    children: [
      { path: 'notes', loadComponent: tabExample },
      { path: 'gallery', loadComponent: tabExample },
    ],
  },
];
