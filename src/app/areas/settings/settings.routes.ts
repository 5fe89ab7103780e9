import type { Routes } from '@angular/router';

const notReady = () => import('../../components/not-ready.page').then(m => m.NotReadyPage);

export default [
  { path: '', loadComponent: notReady, data: { title: 'App Settings' } },
  { path: 'clean', loadComponent: notReady, data: { title: 'Storage' } },
] satisfies Routes;
