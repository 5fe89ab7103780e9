import type { Routes } from '@angular/router';

const contractList = () => import('./contracts/contract-list.page').then(m => m.ContractListPage);

/** Used for both contracts and quotations. */
export default [{ path: '', loadComponent: contractList }] satisfies Routes;
