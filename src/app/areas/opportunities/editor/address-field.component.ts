import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import {
  type EditedValues,
  MarloMultiInputDialogComponent,
  MarloMultiInputValue,
} from '../../../components/mlo-multi-input-dialog/mlo-multi-input-dialog.component';
import { injectSmallDialog } from '../../../components/small-dialog';
import { skipWhileBusy } from '../../../infrastructure/utils/concurrency';
import { OpportunityDraft } from './opportunity-draft';

const places = [1, 2, 3, 4, 5, 6] as const;

/** One of the opportunity's two addresses; a tap opens its six lines. */
@Component({
  selector: 'mlo-address-field',
  template: `
    <span class="mlo-label" aria-hidden="true">{{ label() }}</span>
    <button
      type="button"
      class="mlo-field"
      aria-haspopup="dialog"
      [attr.aria-label]="line() + ': ' + address()"
      [attr.aria-disabled]="disabled()"
      (click)="editAddress()"
    >
      <span [class.muted]="disabled()">{{ address() }}</span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }

    button span {
      line-height: 1.4;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class AddressFieldComponent {
  private readonly draft = inject(OpportunityDraft);
  private readonly showDialog = injectSmallDialog();
  private readonly once = skipWhileBusy();

  readonly label = input.required<string>();
  /** The heading of the dialog. */
  readonly title = input.required<string>();
  /** Label of each line in the dialog, to which its number is added. */
  readonly line = input.required<string>();
  /** Name of the record's address fields, without their number. */
  readonly name = input.required<'address' | 'clientAddress'>();
  readonly disabled = input(false, { transform: booleanAttribute });

  protected readonly address = computed(() => this.draft.opportunity()[`${this.name()}WithLineBreaks`]);

  protected async editAddress(): Promise<void> {
    if (this.disabled()) return;
    await this.once(async () => {
      const opportunity = this.draft.opportunity();
      const values = places.map(
        place => new MarloMultiInputValue(`${this.line()} ${place}`, opportunity[`${this.name()}${place}`]),
      );
      const props = { title: this.title(), values };
      const edited = await this.showDialog<EditedValues>(MarloMultiInputDialogComponent, props);
      if (!edited) return;
      this.draft.edit(draft => {
        for (const place of places) draft[`${this.name()}${place}`] = edited.newVal[place - 1]!.value ?? '';
      });
    });
  }
}
