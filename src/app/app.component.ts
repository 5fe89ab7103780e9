import { Component, inject, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { Config } from '@ionic/angular/config';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { NavController } from '@ionic/angular/nav-controller';
import { Platform } from '@ionic/angular/platform';
import { setAssetPath } from '@ionic/core/components';
import { nameDialog } from './components/name-dialog';
import { ignoreSecondTapsEverywhere } from './components/second-taps';
import { swipeByKey } from './components/swipe-by-key';
import { Foreground } from './platform/foreground';
import { MarloLayoutService } from './services/app/marlo-layout.service';
import { StartUp } from './services/app/start-up';
import { SideMenuComponent } from './side-menu.component';

/** Priorities for the back button. Ionic closes overlays at 100, and goes back to the previous page at 0. */
const aboveThePages = 50;
const belowThePages = -1;
/** Includes modals that are still opening. Otherwise the back button would change the page below them. */
const openOverlay =
  'ion-modal, ion-alert:not(.overlay-hidden), ion-loading:not(.overlay-hidden), ion-popover:not(.overlay-hidden)';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, IonSplitPane, SideMenuComponent],
  templateUrl: './app.component.html',
  host: { '(document:didDismiss)': 'overlayClosed()' },
})
export class AppComponent {
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly foreground = inject(Foreground);
  private readonly outlet = viewChild.required(IonRouterOutlet);

  constructor() {
    void inject(StartUp).run(); // opens the database while the first page is still loading
    inject(MarloLayoutService); // applies the theme
    setAssetPath(document.baseURI); // Ionic loads its icons from the app's own "svg" folder

    if (inject(Config).getBoolean('animated', true)) ignoreSecondTapsEverywhere(); // journeys tap faster than people
    document.addEventListener('didPresent', nameDialog);
    document.addEventListener('keydown', swipeByKey); // a host listener would trigger change detection at every key

    const { backButton } = inject(Platform);
    // Ionic ignores overlays without `backdropDismiss`, and would go back on the page below them.
    backButton.subscribeWithPriority(aboveThePages, next => {
      const topmost = Array.from(document.querySelectorAll<HTMLIonModalElement>(openOverlay)).at(-1);
      if (!topmost) next();
      else if (topmost.matches('ion-modal, ion-popover')) void topmost.dismiss(); // may ask the user first
    });
    backButton.subscribeWithPriority(belowThePages, () => {
      if (!this.outlet().canGoBack()) this.leaveFirstPage();
    });
  }

  /**
   * Restores the page below. Ionic leaves it hidden from screen readers if one overlay closes while another is fading
   * out, and shrunk if an iPhone was turned while a card was opening.
   */
  protected overlayClosed(): void {
    queueMicrotask(() => {
      if (document.querySelector(openOverlay)) return;
      const { body } = document;
      const page = document.getElementById('main-content');
      page?.removeAttribute('aria-hidden');
      page?.style.removeProperty('transform');
      page?.getAnimations().forEach(animation => animation.cancel());
      body.classList.remove('backdrop-no-scroll');
      body.style.removeProperty('background-color');
    });
  }

  private leaveFirstPage(): void {
    if (this.router.url === '/home') void this.foreground.leave();
    else void this.navigation.navigateBack('/home');
  }
}
