import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { a } from '../../../testing/records';
import { TaskDocumentType } from '../../infrastructure/enums/tasks';
import { MarloModalService } from '../overlays/marlo-modal.service';
import { Contract } from '../reference/contract';
import { MarloTasksService, type TaskList } from './marlo-tasks.service';

it.each([
  ['goes there from another page', '/contracts', true, ['/tasks of 7']],
  ['first closes a list that is already open', '/tasks', true, ['/home of none', '/tasks of 7']],
  ['does nothing if the user keeps unsaved input', '/tasks', false, []],
])('opening a task list %s', async (_, url, isCleared, places) => {
  const went: string[] = [];
  const go = (place: string) => {
    went.push(`${place} of ${TestBed.inject(MarloTasksService).taskList()?.documentName ?? 'none'}`);
    return Promise.resolve(true);
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Router, useValue: { url } },
      { provide: NavController, useValue: { navigateRoot: go, navigateForward: go } },
      { provide: MarloModalService, useValue: { dismissAll: () => Promise.resolve(isCleared) } },
    ],
  });
  const list: TaskList = {
    documentType: TaskDocumentType.contract,
    documentName: '7',
    parentDocument: a(Contract),
  };
  await TestBed.inject(MarloTasksService).goToTasksPage(list);
  expect(went).toEqual(places);
});
