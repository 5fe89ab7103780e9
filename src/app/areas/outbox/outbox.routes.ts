import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { SendEngine } from '../../services/outbox/send-engine';

export default [
  {
    path: '',
    loadComponent: () => import('./outbox.page').then(m => m.OutboxPage),
    // What is on its way could be changed from other pages.
    canDeactivate: [() => !inject(SendEngine).isSending()],
  },
] satisfies Routes;
