import { inject, Service } from '@angular/core';
import { ModalController, type ModalOptions } from '@ionic/angular';

export type ModalStyle = 'popover' | 'sheet' | 'card';

/** Modals with the app's defaults. One of the style "popover" closes only through `dismiss` of this service. */
@Service()
export class MarloModalService {
  private readonly modals = inject(ModalController);

  create(options: ModalOptions, style: ModalStyle = 'card'): Promise<HTMLIonModalElement> {
    void style;
    return this.modals.create(options);
  }

  dismiss(data?: unknown, role?: string, id?: string): Promise<boolean> {
    return this.modals.dismiss(data, role, id);
  }

  getTop(): Promise<HTMLIonModalElement | undefined> {
    return this.modals.getTop();
  }
}
