import { Component, computed, input } from '@angular/core';
import { TransactionTypes } from '../../../infrastructure/utils/document-types';
import type { Approval } from './approval';

/** Names the document that a dialog is about, below its title. */
@Component({
  selector: 'app-document-name',
  template: `
    <strong>{{ approval().documentNumber }}</strong>
    <span>{{ type() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      justify-content: space-between;
      padding: 12px 16px;
      background: var(--ion-color-light);
      font-size: var(--mlo-text-small);
    }
  `,
})
export class DocumentNameComponent {
  readonly approval = input.required<Approval>();
  protected readonly type = computed(() => TransactionTypes.getDescription(this.approval().transactionType));
}
