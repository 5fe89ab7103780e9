import type { Routes } from '@angular/router';

const contractList = () => import('./contracts/contract-list.page').then(m => m.ContractListPage);

/** Answers both for contracts and for quotations. */
export default [{ path: '', loadComponent: contractList }] satisfies Routes;
