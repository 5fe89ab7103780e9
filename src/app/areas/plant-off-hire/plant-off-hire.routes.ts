import type { Routes } from '@angular/router';

const notReady = () => import('../../components/not-ready.page').then(m => m.NotReadyPage);

export default [
  { path: '', loadComponent: notReady, data: { title: 'Off-Hire Plant' } },
  { path: 'off-hire', loadComponent: notReady, data: { title: 'Off-Hire Plant' } },
  { path: 'off-hire-note', loadComponent: notReady, data: { title: 'Off-Hire Note' } },
] satisfies Routes;
