import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { SendEngine } from '../../services/outbox/send-engine';

export default [
  {
    path: '',
    loadComponent: () => import('./outbox.page').then(m => m.OutboxPage),
    // Other pages could change documents while they are being sent.
    canDeactivate: [() => !inject(SendEngine).isSending()],
  },
] satisfies Routes;
