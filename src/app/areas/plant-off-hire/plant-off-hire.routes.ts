import type { Routes } from '@angular/router';

const plantList = () => import('./plant-list.page').then(m => m.PlantListPage);

export default [
  { path: '', loadComponent: plantList },
  { path: 'off-hire', loadComponent: () => import('./off-hire/off-hire.page').then(m => m.PlantOffHirePage) },
  { path: 'off-hire-note', loadComponent: plantList }, // notes open in a dialog over their off-hire
] satisfies Routes;
