import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { MarloTasksService } from '../../services/task-lists/marlo-tasks.service';

/** After a reload no task list is selected, so the user is sent home. */
const listIsKnown = () => inject(MarloTasksService).taskList() !== null || inject(Router).parseUrl('/home');

export default [
  { path: '', canActivate: [listIsKnown], loadComponent: () => import('./task-list.page').then(m => m.TaskListPage) },
] satisfies Routes;
