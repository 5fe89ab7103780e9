import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { MarloTabsService } from './services/document/marlo-tabs.service';

const deliveryHeader = () => import('./areas/deliveries/header/delivery-header.page').then(m => m.DeliveryHeaderPage);
const deliveryLines = () => import('./areas/deliveries/lines/delivery-lines.page').then(m => m.DeliveryLinesPage);
const purchaseOrderHeader = () =>
  import('./areas/purchase-orders/header/purchase-order-header.page').then(m => m.PurchaseOrderHeaderPage);
const purchaseOrderLines = () =>
  import('./areas/purchase-orders/lines/purchase-order-lines.page').then(m => m.PurchaseOrderLinesPage);
const timeSheetHeader = () =>
  import('./areas/time-sheets/header/time-sheet-header.page').then(m => m.TimeSheetHeaderPage);
const timeSheetLines = () => import('./areas/time-sheets/lines/time-sheet-lines.page').then(m => m.TimeSheetLinesPage);

export default [
  {
    path: '',
    loadComponent: () => import('./areas/document/tabs.component').then(m => m.TabsComponent),
    // Button, back key or a tapped notification: every way out of the tabs passes here.
    canDeactivate: [() => inject(MarloTabsService).mayClose()],
    children: [
      { path: 'deliveryHeader', loadComponent: deliveryHeader },
      { path: 'deliveryLines', loadComponent: deliveryLines },
      { path: 'timeSheetHeader', loadComponent: timeSheetHeader },
      { path: 'timeSheetLines', loadComponent: timeSheetLines },
      { path: 'timeSheetLines/line', redirectTo: 'timeSheetLines' },
      { path: 'purchaseOrderHeader', loadComponent: purchaseOrderHeader },
      { path: 'purchaseOrderLines', loadComponent: purchaseOrderLines },
      { path: 'notes', loadComponent: () => import('./areas/document/notes.page').then(m => m.NotesPage) },
      { path: 'gallery', loadComponent: () => import('./areas/document/gallery.page').then(m => m.GalleryPage) },
    ],
  },
] satisfies Routes;
