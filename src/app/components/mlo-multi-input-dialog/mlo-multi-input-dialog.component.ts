import { Component, input, linkedSignal } from '@angular/core';
import { confirmBeforeValueIsLost, injectCloseModal } from '../close-modal';
import { MarloDialogButtonsComponent } from '../mlo-dialog-buttons/mlo-dialog-buttons.component';
import { MarloInputComponent } from '../mlo-input/mlo-input.component';

/** A text in the dialog. Its name is both its label and its key in the result. */
export class MarloMultiInputValue {
  constructor(
    readonly name: string,
    readonly value?: string | null,
  ) {}
}

/** The dialog's result. "Cancel" returns nothing. */
export interface EditedValues {
  newVal: readonly MarloMultiInputValue[];
}

/** Edits several texts at once, in a small dialog. */
@Component({
  selector: 'app-mlo-multi-input-dialog',
  imports: [MarloDialogButtonsComponent, MarloInputComponent],
  template: `
    <h2 class="mlo-dialog-title">{{ title() }}</h2>
    <div class="rows">
      @for (row of edited(); track $index) {
        <mlo-input
          [label]="row.name"
          [value]="row.value"
          [placeholder]="row.value || 'Enter...'"
          (valueChange)="edit($index, $event)"
        />
      }
    </div>
    <mlo-dialog-buttons verb="Enter" (cancelled)="close()" (confirmed)="confirm()" />
  `,
  styleUrl: './mlo-multi-input-dialog.component.css',
})
export class MarloMultiInputDialogComponent {
  protected readonly close = injectCloseModal();

  readonly title = input('');
  readonly values = input.required<readonly MarloMultiInputValue[]>();

  protected readonly edited = linkedSignal(() => this.values());

  constructor() {
    confirmBeforeValueIsLost(() => this.edited() !== this.values());
  }

  protected edit(index: number, value: string | null | undefined): void {
    this.edited.update(rows => rows.map((row, i) => (i === index ? new MarloMultiInputValue(row.name, value) : row)));
  }

  protected confirm(): void {
    this.close({ newVal: this.edited() } satisfies EditedValues);
  }
}
