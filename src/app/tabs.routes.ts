import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { MarloTabsService } from './services/document/marlo-tabs.service';

const notReady = () => import('./components/not-ready.page').then(m => m.NotReadyPage);

const deliveryHeader = () => import('./areas/deliveries/header/delivery-header.page').then(m => m.DeliveryHeaderPage);
const deliveryLines = () => import('./areas/deliveries/lines/delivery-lines.page').then(m => m.DeliveryLinesPage);
const purchaseOrderHeader = () =>
  import('./areas/purchase-orders/header/purchase-order-header.page').then(m => m.PurchaseOrderHeaderPage);
const purchaseOrderLines = () =>
  import('./areas/purchase-orders/lines/purchase-order-lines.page').then(m => m.PurchaseOrderLinesPage);

export default [
  {
    path: '',
    loadComponent: () => import('./areas/document/tabs.component').then(m => m.TabsComponent),
    // Button, back key or a tapped notification: every way out of the tabs passes here.
    canDeactivate: [() => inject(MarloTabsService).mayClose()],
    children: [
      { path: 'deliveryHeader', loadComponent: deliveryHeader },
      { path: 'deliveryLines', loadComponent: deliveryLines },
      { path: 'timeSheetHeader', loadComponent: notReady, data: { title: 'Time Sheet' } },
      { path: 'timeSheetLines', loadComponent: notReady, data: { title: 'Lines' } },
      { path: 'timeSheetLines/line', loadComponent: notReady, data: { title: 'Line' } },
      { path: 'purchaseOrderHeader', loadComponent: purchaseOrderHeader },
      { path: 'purchaseOrderLines', loadComponent: purchaseOrderLines },
      { path: 'notes', loadComponent: () => import('./areas/document/notes.page').then(m => m.NotesPage) },
      { path: 'gallery', loadComponent: () => import('./areas/document/gallery.page').then(m => m.GalleryPage) },
    ],
  },
] satisfies Routes;
