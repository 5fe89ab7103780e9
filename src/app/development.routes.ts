import type { Routes } from '@angular/router';

/** Pages that only the development build serves; it puts `examples.routes.ts` in this file's place. */
export const developmentRoutes: Routes = [];
