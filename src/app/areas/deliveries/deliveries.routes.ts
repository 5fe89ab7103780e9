import type { Routes } from '@angular/router';

const notReady = () => import('../../components/not-ready.page').then(m => m.NotReadyPage);

export default [
  { path: '', loadComponent: notReady, data: { title: 'Record Delivery' } },
  { path: 'key', loadComponent: () => import('./colour-key/colour-key.page').then(m => m.ColourKeyPage) },
] satisfies Routes;
