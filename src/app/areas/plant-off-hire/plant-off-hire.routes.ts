import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';
import { MarloPlantOffHireService } from './off-hire/marlo-plant-off-hire.service';

const plantList = () => import('./plant-list.page').then(m => m.PlantListPage);

export default [
  { path: '', loadComponent: plantList },
  {
    path: 'off-hire',
    loadComponent: () => import('./off-hire/off-hire.page').then(m => m.PlantOffHirePage),
    canDeactivate: [() => inject(MarloTabsService).mayClose(inject(MarloPlantOffHireService))],
  },
  { path: 'off-hire-note', loadComponent: plantList }, // notes open in a dialog over their off-hire
] satisfies Routes;
