import { immerable } from 'immer';

export class Contract {
  static readonly [immerable] = true;
  uuid = '';
  contractNumber = '';

  get displayText(): string {
    return this.contractNumber;
  }
}
