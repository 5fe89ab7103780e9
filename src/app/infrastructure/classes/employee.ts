import { immerable } from 'immer';

export class Employee {
  static readonly [immerable] = true;
  uuid = '';
  staffReference = '';
  name = '';
  accountOnHold = false;
}
