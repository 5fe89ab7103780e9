import type { Routes } from '@angular/router';

export default [{ path: '', loadComponent: () => import('./my-diary.page').then(m => m.MyDiaryPage) }] satisfies Routes;
