import { booleanAttribute, Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { IonSkeletonText, PopoverController } from '@ionic/angular';
import { type Html, html } from '../../infrastructure/utils/html';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { PickListItem, type PickListValue } from '../../services/reference/pick-list-item';
import { MarloIconComponent } from '../mlo-icon/mlo-icon.component';
import { type ChosenOption, MarloSelectDialogComponent } from './mlo-select-dialog.component';
import type { SelectOptions } from './field-options';
import { isSameValue } from './options';

/**
 * Shows the chosen option, and opens the list when tapped. The outputs emit user input only, not values set by code.
 */
@Component({
  selector: 'mlo-select',
  imports: [IonSkeletonText, MarloIconComponent],
  templateUrl: './mlo-select.component.html',
  styleUrls: ['../field.css', './mlo-select.component.css'],
})
export class MarloSelectComponent<T extends PickListValue | null | undefined> {
  private readonly alerts = inject(MarloAlertService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly popovers = inject(PopoverController);
  private readonly toasts = inject(MarloToastsService);

  /** The caption above the field. */
  readonly label = input('');
  /** The heading of the list, if it differs from the label. */
  readonly title = input('');
  /** Undefined until they have been loaded. */
  readonly options = input<readonly PickListItem[] | SelectOptions>();
  readonly value = input<T>();
  /** Describes a value that is no longer among the options. */
  readonly valueText = input('');
  /** The list offers to clear the choice when this is "true". */
  readonly clear = input<string>();
  /** Shows the value in front of the description. */
  readonly showValue = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  /** The explanation when the user taps the disabled field. */
  readonly disabledMessage = input<string>();
  /** Asks this before the list opens. */
  readonly guardPrompt = input<Html | string | false>();
  readonly noLines = input(false, { transform: booleanAttribute });

  readonly valueChange = output<T>();
  /** Emits after `valueChange`, when the bound value has been updated. */
  readonly mloChange = output<T>();

  /** An empty text counts as no choice. Compared with an option, it would equal 0. */
  private readonly chosen = computed(() => (this.value() === '' ? null : this.value()));
  private readonly source = computed<SelectOptions>(() => {
    const options = this.options();
    return options && 'options' in options ? options : { options: () => options };
  });
  private readonly offered = computed(() => {
    const offered = this.source().options();
    const chosen = this.chosen();
    if (!offered || chosen == null || !this.valueText()) return offered;
    const isOffered = offered.some(({ value }) => isSameValue(value, chosen));
    return isOffered ? offered : [...offered, new PickListItem(chosen, this.valueText())];
  });
  /** The options are still being loaded. A disabled field without a choice doesn't need them. */
  protected readonly isMasked = computed(() => !this.offered() && !(this.disabled() && this.chosen() == null));
  protected readonly displayText = computed(() => {
    const chosen = this.chosen();
    const option = chosen == null ? undefined : this.offered()?.find(({ value }) => isSameValue(value, chosen));
    if (!option) return '';
    const description = option.description ?? '';
    return this.showValue() ? `${option.value} - ${description}` : description;
  });
  private readonly heading = computed(() => this.title() || this.label());
  protected readonly accessibleName = computed(() => `${this.heading()}: ${this.displayText() || 'Choose...'}`);

  private readonly once = skipWhileBusy();
  private list?: HTMLIonPopoverElement;

  constructor() {
    // A save can end while the list is open, and close the page below it. A choice would then be lost.
    this.destroyRef.onDestroy(() => void this.list?.dismiss());
  }

  protected async present(): Promise<void> {
    if (this.isMasked()) return;
    if (this.disabled()) {
      const reason = this.disabledMessage();
      if (reason) this.toasts.info('Not Available', reason);
      return;
    }
    await this.once(async () => {
      if (await this.mayOpen()) await this.open();
    });
  }

  private async mayOpen(): Promise<boolean> {
    const prompt = this.guardPrompt();
    return !prompt || this.alerts.ask('Warning', html`${prompt}<br /><br /><strong>Continue?</strong>`, 'Continue');
  }

  private async open(): Promise<void> {
    const list = await this.popovers.create({
      component: MarloSelectDialogComponent,
      componentProps: {
        title: this.heading(),
        options: this.offered(),
        value: this.chosen(),
        clear: this.clear() === 'true',
        showValue: this.showValue(),
        refreshable: !!this.source().refresh,
        refreshAction: () => this.refresh(),
      },
      cssClass: 'mlo-alert',
      backdropDismiss: false,
    });
    if (this.destroyRef.destroyed) {
      list.remove();
      return;
    }
    this.list = list;
    await list.present();
    const { data } = await list.onWillDismiss<ChosenOption>();
    this.list = undefined;
    if (data?.id !== undefined) this.change(data.id);
  }

  /** Opens the list again to show the new options, unless the user has closed it. */
  private async refresh(): Promise<void> {
    if (!(await this.source().refresh?.()) || !this.list) return;
    await this.list.dismiss();
    await this.present();
  }

  private change(chosen: PickListValue | null): void {
    if (isSameValue(chosen, this.chosen())) return;
    this.valueChange.emit(chosen as T);
    this.mloChange.emit(chosen as T);
  }
}
