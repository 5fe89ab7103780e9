import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonItem, IonListHeader, LoadingController, PopoverController } from '@ionic/angular';
import { RelayErrorsPage } from '../app/areas/error-log/relay-errors.page';
import { TabsMode } from '../app/infrastructure/enums/documents';
import { html } from '../app/infrastructure/utils/html';
import { MarloTabsService } from '../app/services/document/marlo-tabs.service';
import { MarloAlertService } from '../app/services/overlays/marlo-alert.service';
import { MarloModalService, type ModalStyle } from '../app/services/overlays/marlo-modal.service';
import { MarloPlainToastService } from '../app/services/overlays/marlo-plain-toast.service';
import { MarloPopoverService } from '../app/services/overlays/marlo-popover.service';
import { MarloToastsService } from '../app/services/overlays/marlo-toasts.service';

@Component({
  selector: 'app-example-dialog',
  imports: [IonContent],
  template: `
    <ion-content class="ion-padding ion-text-center">
      <h2>Quantity</h2>
      <p>How many pallets have arrived?</p>
    </ion-content>
    <div class="alert-buttons">
      <button type="button" (click)="modals.dismiss()">Cancel</button>
      <button type="button" (click)="modals.dismiss(12)">OK</button>
    </div>
  `,
})
class ExampleDialogComponent {
  protected readonly modals = inject(MarloModalService);
}

@Component({
  selector: 'app-example-menu',
  imports: [IonItem],
  template: `
    <ion-item button [detail]="false" (click)="popovers.dismiss()">Duplicate</ion-item>
    <ion-item button [detail]="false" lines="none" (click)="popovers.dismiss()">Delete</ion-item>
  `,
})
class ExampleMenuComponent {
  protected readonly popovers = inject(PopoverController);
}

@Component({
  selector: 'app-overlay-examples',
  imports: [IonButton, IonListHeader],
  template: `
    <ion-list-header>Toasts and dialogs</ion-list-header>
    <ion-button (click)="toasts.success('Saved', 'Purchase Order 0000001234 has been saved to your Outbox')">
      Success
    </ion-button>
    <ion-button (click)="showError()">Error</ion-button>
    <ion-button (click)="toasts.warning('Nothing to Send', 'Your Outbox is empty')">Warning</ion-button>
    <ion-button (click)="toasts.info('Week 38', 'Your time sheet covers 21 to 27 December')">Information</ion-button>

    <ion-button (click)="ask()">Question</ion-button>
    <ion-button (click)="offer()">Several answers</ion-button>
    <ion-button (click)="askForAddress()">E-mail to whom</ion-button>
    <ion-button (click)="tellWithCopyButton()">To copy</ion-button>
    <ion-button (click)="plainToasts.show('Failed to update Document List')">Plain toast</ion-button>
    <ion-button (click)="open('popover')">Dialog</ion-button>
    <ion-button (click)="open('sheet')">Sheet</ion-button>
    <ion-button (click)="open('card')">Card</ion-button>
    <ion-button (click)="openMenu($event)">Menu</ion-button>
    <ion-button (click)="busy()">Everything at once</ion-button>
    <ion-button (click)="openErrorLog()">Error Log</ion-button>
    @for (family of families; track family.mode) {
      <ion-button (click)="tabs.open(family.mode, noDocument)">{{ family.name }}</ion-button>
    }
    <output>Answer: {{ answer() }}</output>
  `,
})
export class OverlayExamplesComponent {
  protected readonly plainToasts = inject(MarloPlainToastService);
  protected readonly toasts = inject(MarloToastsService);
  protected readonly answer = signal<unknown>('none');
  protected readonly tabs = inject(MarloTabsService);
  protected readonly noDocument = signal(undefined);
  protected readonly families = [
    { name: 'Open delivery', mode: TabsMode.deliveries },
    { name: 'Open time sheet', mode: TabsMode.timeSheets },
    { name: 'Open order', mode: TabsMode.purchaseOrders },
  ];

  private readonly alerts = inject(MarloAlertService);
  private readonly loaders = inject(LoadingController);
  private readonly modals = inject(MarloModalService);
  private readonly popovers = inject(MarloPopoverService);

  protected showError(): void {
    const answer = html`<span class="fixed-width-text">${'Order <0000001234> is locked by J. Smith'}</span>`;
    this.toasts.error('Server Error', html`<strong>The server said:</strong><br />${answer}`);
  }

  protected async ask(): Promise<void> {
    const message = html`They won't actually be deleted until you <strong>Save</strong> your changes`;
    this.answer.set(await this.alerts.ask('Remove Images', message, 'Remove', 'danger'));
  }

  protected async offer(): Promise<void> {
    const days = ['Day Before This One', 'Same Day', 'Day After This One'].map(text => ({ value: text, text }));
    this.answer.set(await this.alerts.offer('Add Another Line', 'Where would you like the next line?', days, true));
  }

  protected async askForAddress(): Promise<void> {
    const field = {
      type: 'email',
      placeholder: 'Enter a valid email address...',
      value: 'sales@calder.example',
    } as const;
    const heading = ['Confirm Action', 'P/O: 0000000815'] as const;
    this.answer.set(
      await this.alerts.askForText(heading, 'Send it to this address?', 'Send Email', field, 'secondary'),
    );
  }

  protected tellWithCopyButton(): Promise<void> {
    return this.alerts.tellWithCopyButton(
      'Server Error',
      'Locked by <Tom>\nuntil noon',
      'Locked by <Tom>\r\nuntil noon',
      'Message',
    );
  }

  protected async open(style: ModalStyle): Promise<void> {
    const modal = await this.modals.create({ component: ExampleDialogComponent }, style);
    await modal.present();
    this.answer.set((await modal.onWillDismiss<number>()).data ?? 'none');
  }

  /** Of the company that the user has signed in to. */
  protected async openErrorLog(): Promise<void> {
    await (await this.modals.create({ component: RelayErrorsPage })).present();
  }

  protected async openMenu(event: Event): Promise<void> {
    const menu = await this.popovers.create({ component: ExampleMenuComponent, event, backdropDismiss: true }, true);
    await menu.present();
  }

  protected async busy(): Promise<void> {
    const popover = await this.popovers.create({ component: ExampleMenuComponent });
    await popover.present();
    const loader = await this.loaders.create({ message: 'Sending <strong>3</strong> documents...' });
    await loader.present();
    await this.ask();
  }
}
