import { Component, ElementRef, inject, input } from '@angular/core';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';
import type { ActionPickerAction, ActionPickerActionGroup } from './action-picker';

/** The picker's result: the text of the tapped action, or nothing after "Cancel". */
export interface PickedAction {
  action: string;
}

/** A list of actions. Open it in a popover with the class "mlo-action-picker"; only its rows close it. */
@Component({
  selector: 'mlo-action-picker',
  imports: [MarloIconComponent],
  templateUrl: './mlo-action-picker.component.html',
  styleUrl: './mlo-action-picker.component.css',
})
export class MarloActionPickerComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly header = input<string>();
  /** The colour of the header's bar, when it is not that of the pages. */
  readonly color = input<string>();
  readonly actionGroups = input<readonly ActionPickerActionGroup[]>([]);

  /** Closes the picker before running the action, which may open a dialog. */
  protected async select(action: ActionPickerAction): Promise<void> {
    if (await this.close({ action: action.text })) action.handler?.();
  }

  protected async close(result?: PickedAction): Promise<boolean> {
    return (await this.host.closest('ion-popover')?.dismiss(result)) ?? false;
  }
}
