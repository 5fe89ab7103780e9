import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';

const plantList = () => import('./plant-list.page').then(m => m.PlantListPage);

export default [
  { path: '', loadComponent: plantList },
  {
    path: 'off-hire',
    loadComponent: () => import('./off-hire/off-hire.page').then(m => m.PlantOffHirePage),
    // A save closes the page when it ends. If the user is editing the note by then, its dialog asks before text is lost.
    canDeactivate: [() => inject(MarloModalService).dismissAll()],
  },
  { path: 'off-hire-note', loadComponent: plantList }, // notes open in a dialog over their off-hire
] satisfies Routes;
