import { Component, inject } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { ListRows } from '../../components/mlo-list/list-rows';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { endpointContext } from '../../infrastructure/enums/endpoint';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { formatDate } from '../../infrastructure/utils/dates';
import { html, linesAsHtml } from '../../infrastructure/utils/html';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloModalService } from '../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { MarloRelayErrorService } from '../../services/relay/marlo-relay-error.service';
import { type RelayError, unknownDate } from '../../services/relay/relay-error';
import { SupportContact } from './support-contact';
import { momentOf } from './support-report';

/** Lists the current company's failed requests and offers to contact support. Opened as a modal. */
@Component({
  selector: 'app-relay-errors',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloIconComponent,
    MarloListComponent,
  ],
  templateUrl: './relay-errors.page.html',
  styles: `
    ion-footer ion-toolbar {
      --padding-start: 16px;
    }
  `,
})
export class RelayErrorsPage {
  private readonly alerts = inject(MarloAlertService);
  private readonly errors = inject(MarloRelayErrorService);
  private readonly modals = inject(MarloModalService);
  private readonly settings = inject(MarloAppService).appSettings;
  private readonly toasts = inject(MarloToastsService);
  private readonly once = skipWhileBusy();
  protected readonly support = inject(SupportContact);

  protected readonly relayErrors = new ListRows<RelayError>();
  protected readonly endpointContext = endpointContext;

  constructor() {
    void this.relayErrors.load(() => this.errors.getAll());
  }

  protected dayOf({ dateRecorded }: RelayError): string {
    if (dateRecorded === unknownDate) return ' (date unknown) ';
    return formatDate(dateRecorded, this.settings().dateDisplayFormat);
  }

  protected async showError(error: RelayError): Promise<void> {
    const message = html`<span class="fixed-width-text">${linesAsHtml(error.message)}</span>`;
    await this.once(() =>
      this.alerts.tellWithCopyButton(['Error Message', momentOf(error)], message, error.message, 'Error message'),
    );
  }

  protected async copyError({ message }: RelayError, row: IonItemSliding): Promise<void> {
    await row.close();
    await this.alerts.copy(message, 'Error message');
  }

  protected async deleteError({ uuid }: RelayError, row: IonItemSliding): Promise<void> {
    await row.close();
    const question = 'Are you sure you want to delete this error?';
    if (!(await this.once(() => this.alerts.ask('Delete Error', question, 'Delete', 'danger')))) return;
    await this.errors.deleteOne(uuid);
    this.relayErrors.all.update(errors => errors?.filter(error => error.uuid !== uuid));
    this.toasts.success('Deleted', 'Logged Error deleted successfully');
  }

  protected async clearPrompt(): Promise<void> {
    await this.once(async () => {
      const question = 'Are you sure you want to clear the error log?';
      if (!(await this.alerts.ask('Clear Error Log', question, 'Clear', 'danger'))) return;
      await this.errors.deleteAll();
      await this.modals.dismiss();
    });
  }
}
