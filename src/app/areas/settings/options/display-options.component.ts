import { Component, computed, effect, ElementRef, inject, input, type WritableSignal } from '@angular/core';
import {
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonList,
  IonListHeader,
  Platform,
} from '@ionic/angular';
import { MarloAnimationService } from '../../../components/marlo-animation.service';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MarloSelectDialogComponent } from '../../../components/mlo-select/mlo-select-dialog.component';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { DateDisplayFormat } from '../../../infrastructure/enums/date-display-format';
import { formatDate } from '../../../infrastructure/utils/dates';
import { field } from '../../../infrastructure/utils/field';
import { joinWhileBusy } from '../../../infrastructure/utils/concurrency';
import type { AppSettings } from '../../../services/app/app-settings';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloPopoverService } from '../../../services/overlays/marlo-popover.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { SwitchRowComponent } from '../switch-row.component';
import { exampleOptions } from './example-options';

const firstNudge = 300;
const betweenNudges = 3500;

/** How the app looks and behaves on this device. Every change takes effect and is saved at once. */
@Component({
  selector: 'app-display-options',
  imports: [
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonListHeader,
    MarloIconComponent,
    MarloSelectComponent,
    SwitchRowComponent,
  ],
  templateUrl: './display-options.component.html',
  styleUrl: './display-options.component.css',
})
export class DisplayOptionsComponent {
  private readonly animations = inject(MarloAnimationService);
  private readonly app = inject(MarloAppService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly popovers = inject(MarloPopoverService);
  private readonly toasts = inject(MarloToastsService);

  /** Whether the page is visible and no dialog covers it. */
  readonly isInSight = input.required<boolean>();

  protected readonly isIos = inject(Platform).is('ios');
  protected readonly useSystemTheme = this.setting('useSystemTheme');
  protected readonly preferDarkMode = this.setting('preferDarkMode');
  protected readonly dateDisplayFormat = this.setting('dateDisplayFormat');
  protected readonly nudgeSlidingItems = this.setting('nudgeSlidingItems');
  protected readonly scrollLists = this.setting('scrollLists');

  private readonly today = new Date();
  /** Each format has today as its example. */
  protected readonly dateFormats = Object.values(DateDisplayFormat).map(
    format => new PickListItem(format, format, formatDate(this.today, format)),
  );
  protected readonly example = computed(() => formatDate(this.today, this.dateDisplayFormat()));

  constructor() {
    effect(onCleanup => {
      if (!this.isInSight() || !this.nudgeSlidingItems()) return;
      const nudge = () => this.animations.nudgeFirstSlidingItem(this.element);
      const first = setTimeout(nudge, firstNudge);
      const others = setInterval(nudge, betweenNudges);
      onCleanup(() => {
        clearTimeout(first);
        clearInterval(others);
      });
    });
  }

  private setting<K extends keyof AppSettings>(name: K): WritableSignal<AppSettings[K]> {
    const change = (edit: (draft: AppSettings) => void) => {
      this.app.editAppSettings(edit);
      void this.app.saveAppSettings().catch(this.toasts.reportError);
    };
    return field(this.app.appSettings, change, name);
  }

  /** Shows how lists scroll. The option chosen there is ignored. */
  protected readonly previewListScroll = joinWhileBusy(async () => {
    const list = await this.popovers.create({
      component: MarloSelectDialogComponent,
      componentProps: { title: 'Example List', options: exampleOptions, value: 'Lychee' },
    });
    await list.present();
    await list.onWillDismiss();
  });
}
