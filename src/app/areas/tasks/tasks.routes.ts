import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { MarloTasksService } from '../../services/task-lists/marlo-tasks.service';

/** A reloaded page has forgotten whose tasks it showed. */
const listIsKnown = () => inject(MarloTasksService).taskList() !== null || inject(Router).parseUrl('/home');

export default [
  { path: '', canActivate: [listIsKnown], loadComponent: () => import('./task-list.page').then(m => m.TaskListPage) },
] satisfies Routes;
