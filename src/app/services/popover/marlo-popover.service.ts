import { inject, Service } from '@angular/core';
import { PopoverController } from '@ionic/angular';

@Service()
export class MarloPopoverService {
  private readonly popovers = inject(PopoverController);

  dismiss(data?: unknown, role?: string, id?: string): Promise<boolean> {
    return this.popovers.dismiss(data, role, id);
  }
}
