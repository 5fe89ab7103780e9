import { Component, inject, viewChild } from '@angular/core';
import { IonLabel, IonTabBar, IonTabButton, IonTabs, type ViewDidEnter, type ViewWillLeave } from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { holdSwipeBack } from '../../components/swipe-back';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';

type TabPage = Partial<ViewDidEnter & ViewWillLeave>;

/** The bar under an open document: its header, its lines, its note and its photos. */
@Component({
  selector: 'app-tabs',
  imports: [IonLabel, IonTabBar, IonTabButton, IonTabs, MarloIconComponent],
  template: `
    <ion-tabs (ionTabsDidChange)="tabChanged()">
      <ion-tab-bar slot="bottom" color="light">
        @for (button of buttons; track button.label) {
          <!-- Without an address the keyboard can't reach it. -->
          <ion-tab-button [tab]="button.tab" [href]="button.tab && '/tabs/' + button.tab" [disabled]="!button.tab">
            <mlo-icon [name]="button.icon" />
            <ion-label>{{ button.label }}</ion-label>
          </ion-tab-button>
        }
      </ion-tab-bar>
    </ion-tabs>
  `,
  styles: `
    ion-label {
      font-size: var(--mlo-text-small);
      white-space: nowrap; /* a second line would push the picture out of the bar */
    }

    ion-tab-button {
      --color-selected: var(--ion-color-primary);
      color: var(--ion-color-medium);
    }

    .tab-selected {
      color: var(--color-selected);
    }
  `,
})
export class TabsComponent implements ViewDidEnter, ViewWillLeave {
  private readonly service = inject(MarloTabsService);
  // The bar stays as it was opened, whatever opens next.
  private readonly documentTabs = this.service.tabs();

  protected readonly buttons = [
    { icon: ['fas', 'file-alt'], label: this.documentTabs.headerTabTitle, tab: this.documentTabs.headerTab },
    { icon: ['fas', 'list'], label: 'Lines', tab: this.documentTabs.linesTab },
    { icon: ['fas', 'clipboard'], label: 'Notes', tab: 'notes' },
    { icon: ['far', 'images'], label: 'Photos', tab: 'gallery' },
  ] as const;

  private readonly tabs = viewChild.required(IonTabs);
  private currentPage?: TabPage;
  private hasEntered = false;

  constructor() {
    holdSwipeBack(() => !!this.service.document()?.hasChanges);
  }

  protected tabChanged(): void {
    const { outlet } = this.tabs();
    if (outlet.isActivated) this.currentPage = outlet.component; // two steps back in a row leave it empty
  }

  // When another page is laid over the bar and left again, the toolkit tells the bar only, not the page in it.
  ionViewDidEnter(): void {
    if (this.hasEntered) this.currentPage?.ionViewDidEnter?.();
    this.hasEntered = true;
  }

  ionViewWillLeave(): void {
    this.currentPage?.ionViewWillLeave?.();
  }
}
