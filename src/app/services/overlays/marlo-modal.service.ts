import { inject, Service } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController } from '@ionic/angular/modal-controller';
import { Platform } from '@ionic/angular/platform';
import { uuid } from '../../infrastructure/utils/uuid';
import { iOSEnterAnimation, iOSLeaveAnimation, mdEnterAnimation, mdLeaveAnimation } from './modal-animations';

/** A small dialog in the middle of the screen, a sheet from below, or a card on top of the page or modal. */
export type ModalStyle = 'popover' | 'sheet' | 'card';

/** Modals with the app's defaults. One of the style "popover" closes only through `dismiss` of this service. */
@Service()
export class MarloModalService {
  private readonly modals = inject(ModalController);
  private readonly isIos = inject(Platform).is('ios');

  async create(options: ModalOptions, style: ModalStyle = 'card'): Promise<HTMLIonModalElement> {
    return this.modals.create({ ...(await this.setMarloDefaultOptions(options, style)), id: uuid() });
  }

  /** Shows a dialog. When it closes, resolves with its result, or with undefined if the user has cancelled. */
  async show<T>(
    component: ModalOptions['component'],
    componentProps?: ModalOptions['componentProps'],
  ): Promise<T | undefined> {
    const modal = await this.create({ component, componentProps });
    await modal.present();
    return (await modal.onWillDismiss<T>()).data;
  }

  async setMarloDefaultOptions(options: ModalOptions, style: ModalStyle = 'card'): Promise<ModalOptions> {
    const common: ModalOptions = {
      ...options,
      backdropDismiss: options.backdropDismiss ?? style === 'sheet',
      canDismiss: options.canDismiss ?? style !== 'popover',
      cssClass: [options.cssClass ?? [], 'mlo-modal', style === 'popover' ? 'mlo-popover-modal' : []].flat().join(' '),
    };
    switch (style) {
      case 'popover':
        return {
          ...common,
          enterAnimation: this.isIos ? iOSEnterAnimation : mdEnterAnimation,
          leaveAnimation: this.isIos ? iOSLeaveAnimation : mdLeaveAnimation,
        };
      case 'sheet': {
        const { breakpoints = [0, 0.33, 0.66], initialBreakpoint: stop = 0 } = options;
        return { ...common, breakpoints, initialBreakpoint: stop > 0 ? stop : breakpoints[1] };
      }
      case 'card':
        return { ...common, presentingElement: (await this.getTop()) ?? document.getElementById('main-content')! };
    }
  }

  /** Closes the modal with this id, or else the topmost one. */
  async dismiss(data?: unknown, role?: string, id?: string): Promise<boolean> {
    const modal = id ? (document.getElementById(id) as HTMLIonModalElement | null) : await this.getTop();
    if (!modal) throw new Error('No dialog is open');
    modal.canDismiss = true;
    return modal.dismiss(data, role);
  }

  /**
   * Closes all modals, including one that is still opening. Asks the user if something could be lost, and returns false
   * if the user wants to stay.
   */
  async dismissAll(): Promise<boolean> {
    // A modal gets its content before it appears, and can be closed from then on.
    const topmost = () => Array.from(document.querySelectorAll<HTMLIonModalElement>('ion-modal:not(:empty)')).at(-1);
    for (let modal = topmost(); modal; modal = topmost()) {
      // If the modal is already closing, `dismiss` waits for that and returns false.
      if (!(await modal.dismiss()) && modal.isConnected) return false;
    }
    return true;
  }

  getTop(): Promise<HTMLIonModalElement | undefined> {
    return this.modals.getTop();
  }
}
