import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';

const plantList = () => import('./plant-list.page').then(m => m.PlantListPage);

export default [
  { path: '', loadComponent: plantList },
  {
    path: 'off-hire',
    loadComponent: () => import('./off-hire/off-hire.page').then(m => m.PlantOffHirePage),
    // A save that ends while the note is open would close the page below it, and the note would be lost.
    canDeactivate: [() => inject(MarloModalService).dismissAll()],
  },
  { path: 'off-hire-note', loadComponent: plantList }, // notes open in a dialog over their off-hire
] satisfies Routes;
