import {
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import {
  IonContent,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonRefresher,
  IonRefresherContent,
  Platform,
  type RefresherCustomEvent,
} from '@ionic/angular';
import { stringIsNullOrEmpty } from '../../infrastructure/utils/text';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import type { PickListItem, PickListValue } from '../../services/reference/pick-list-item';
import { GrowingList } from '../growing-list';
import { MarloDialogButtonsComponent } from '../mlo-dialog-buttons/mlo-dialog-buttons.component';
import { MarloSearchComponent } from '../mlo-search.component';
import { RefresherDirective } from '../refresher.directive';
import { findOptions, isSameValue, markMatch, sortOptions } from './options';

/** The list's result: the chosen value, or null if the user has cleared it. "Cancel" returns nothing. */
export interface ChosenOption {
  id?: PickListValue | null;
}

const fewOptions = 10;
const scrollingDelay = 370;
/** In milliseconds: longer than the list takes to spring back after a pull. */
const springBackTime = 600;

/** A list of options to choose one from, shown in a popover of the class "mlo-alert" that only its buttons close. */
@Component({
  selector: 'app-mlo-select-dialog',
  imports: [
    IonContent,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonRefresher,
    IonRefresherContent,
    MarloDialogButtonsComponent,
    MarloSearchComponent,
    RefresherDirective,
  ],
  templateUrl: './mlo-select-dialog.component.html',
  styleUrl: './mlo-select-dialog.component.css',
})
export class MarloSelectDialogComponent {
  private readonly alerts = inject(MarloAlertService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly isIos = inject(Platform).is('ios');

  readonly title = input('');
  readonly options = input<readonly PickListItem[]>([]);
  readonly value = input<PickListValue | null>();
  /** Offers "Clear Selection". */
  readonly clear = input(false, { transform: booleanAttribute });
  /** Shows an option without a description by its value. */
  readonly showValue = input(false, { transform: booleanAttribute });
  readonly refreshable = input(false, { transform: booleanAttribute });
  /** Called when the user pulls the list down. To end the refresh, open a new list. */
  readonly refreshAction = input<(refresher: HTMLIonRefresherElement) => void>();

  protected readonly chosen = linkedSignal(() => this.value());
  protected readonly searchTerm = signal('');
  private readonly sorted = computed(() => sortOptions(this.options() ?? []));
  private readonly found = computed(() => findOptions(this.sorted(), this.searchTerm()));
  protected readonly list = new GrowingList(this.found);

  protected readonly rows = computed(() =>
    this.list.shown().map(({ option }) => ({
      option,
      description: markMatch(option.description, this.searchTerm()),
      detail: markMatch(option.detail, this.searchTerm()),
    })),
  );
  protected readonly hasChoice = computed(() => this.chosen() != null);
  protected readonly isSearchable = computed(() => this.sorted().length > fewOptions);
  protected readonly isSameValue = isSameValue;

  /** Keeps its initial value, so that a search doesn't change the height. */
  protected readonly height = signal<number | null>(null);
  private readonly content = viewChild.required(IonContent);

  constructor() {
    effect(onCleanup => {
      this.rows();
      const timer = setTimeout(() => this.scrollWideTexts(), scrollingDelay);
      onCleanup(() => clearTimeout(timer));
    });
  }

  protected ionViewDidEnter(): void {
    const area = this.host.querySelector('ion-content')!;
    this.height.set(area.offsetHeight);
    area.querySelector('.chosen')?.scrollIntoView({ behavior: 'smooth' });
  }

  protected colorOf({ color }: PickListItem): string | null {
    return color ? `var(--ion-color-${color})` : null;
  }

  protected search(text: string): void {
    this.searchTerm.set(text);
    this.list.startOver();
    void this.content().scrollToTop();
  }

  protected hideKeyboard(event: Event): void {
    (event.target as HTMLElement).blur();
  }

  /** True from the first pull until the list has sprung back. Ionic throws an error if it is removed before that. */
  protected readonly isPulled = signal(false);

  protected refresh(event: RefresherCustomEvent): void {
    this.isPulled.set(false);
    this.refreshAction()?.(event.target);
  }

  protected async confirm(): Promise<void> {
    const id = this.chosen();
    const reason = this.sorted().find(({ option }) => isSameValue(option.value, id))?.option.disabledReason;
    if (stringIsNullOrEmpty(reason)) this.close({ id });
    else await this.alerts.tell('Invalid Selection', reason);
  }

  protected close(result?: ChosenOption): void {
    const dismiss = () => void this.host.closest('ion-popover')?.dismiss(result);
    if (this.isPulled()) setTimeout(dismiss, springBackTime);
    else dismiss();
  }

  /** Animates texts that are too wide for their row, so that the user can read all of them. */
  private scrollWideTexts(): void {
    const texts = Array.from(this.host.querySelectorAll<HTMLElement>('.text'));
    const areWide = texts.map(text => text.offsetWidth > text.parentElement!.clientWidth);
    texts.forEach((text, i) => text.classList.toggle('wide', areWide[i]));
  }
}
