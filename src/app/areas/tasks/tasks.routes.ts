import type { Routes } from '@angular/router';

const notReady = () => import('../../components/not-ready.page').then(m => m.NotReadyPage);

export default [{ path: '', loadComponent: notReady, data: { title: 'Tasks' } }] satisfies Routes;
