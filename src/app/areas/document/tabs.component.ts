import { Component, inject, viewChild } from '@angular/core';
import { IonLabel, IonTabBar, IonTabButton, IonTabs, type ViewDidEnter, type ViewWillLeave } from '@ionic/angular';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { disableSwipeBackWhile } from '../../components/swipe-back';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';

type TabPage = Partial<ViewDidEnter & ViewWillLeave>;

/** The tab bar of an open document: header, lines, notes and photos. */
@Component({
  selector: 'app-tabs',
  imports: [IonLabel, IonTabBar, IonTabButton, IonTabs, MarloIconComponent],
  template: `
    <ion-tabs (ionTabsDidChange)="tabChanged()">
      <ion-tab-bar slot="bottom" color="light">
        @for (button of buttons; track button.label) {
          <!-- Without href, the button can't get the keyboard focus. -->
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
      font-size: min(var(--mlo-text-small), 4.4vw); /* even enlarged text must fit into a tab */
      white-space: nowrap; /* a second line would push the icon out of the bar */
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
  // Read once: the tabs must not change when a document of another kind is opened.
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
    disableSwipeBackWhile(() => !!this.service.document()?.hasChanges);
  }

  protected tabChanged(): void {
    const { outlet } = this.tabs();
    if (outlet.isActivated) this.currentPage = outlet.component; // going back twice in a row leaves the outlet empty
  }

  // When a page opens or closes on top of the tabs, Ionic tells this component but not the page in the current tab.
  ionViewDidEnter(): void {
    if (this.hasEntered) this.currentPage?.ionViewDidEnter?.();
    this.hasEntered = true;
  }

  ionViewWillLeave(): void {
    this.currentPage?.ionViewWillLeave?.();
  }
}
