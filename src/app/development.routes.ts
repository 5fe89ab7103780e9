import type { Routes } from '@angular/router';

/** Pages for development only. The development build replaces this file with `examples.routes.ts`. */
export const developmentRoutes: Routes = [];
