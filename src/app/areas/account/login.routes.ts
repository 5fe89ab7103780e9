import type { Routes } from '@angular/router';
import type { LoginPage } from './login.page';

export default [
  {
    path: '',
    loadComponent: () => import('./login.page').then(m => m.LoginPage),
    canDeactivate: [(page: LoginPage) => !page.isSettingUp()],
  },
] satisfies Routes;
