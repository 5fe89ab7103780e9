import { booleanAttribute, Component, inject, input } from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonIcon, IonMenuButton, IonTitle, IonToolbar } from '@ionic/angular';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';
import { MarloSentNoticeComponent } from '../mlo-sent-notice.component';
import { MarloUnconfirmedNoticeComponent } from '../mlo-unconfirmed-notice.component';

/**
 * The header in the tabs of an open document. Projected content appears below the toolbar; elements with the attribute
 * `belowNotice` come after the notice that the document has been sent.
 */
@Component({
  selector: 'mlo-document-header',
  imports: [
    IonButton,
    IonButtons,
    IonHeader,
    IonIcon,
    IonMenuButton,
    IonTitle,
    IonToolbar,
    MarloSentNoticeComponent,
    MarloUnconfirmedNoticeComponent,
  ],
  template: `
    @let openDocument = document();
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-button aria-label="Back" (click)="tabs.close()">
            <ion-icon slot="icon-only" aria-hidden="true" ios="chevron-back" md="arrow-back-sharp" />
          </ion-button>
          <ion-menu-button />
        </ion-buttons>
        <ion-title>{{ openDocument?.title || title() }}</ion-title>
        @if (openDocument && !openDocument.isSent && !masked()) {
          <ion-buttons slot="end">
            <ion-button strong [disabled]="saveDisabled()" (click)="tabs.save()">Save</ion-button>
          </ion-buttons>
        }
      </ion-toolbar>
      <ng-content />
      @if (openDocument?.isSent && !masked()) {
        <mlo-sent-notice [kind]="openDocument!.kind" [explain]="explainLock()" />
      } @else if (openDocument) {
        <mlo-unconfirmed-notice [uuid]="openDocument.uuid" />
      }
      <ng-content select="[belowNotice]" />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class MarloDocumentHeaderComponent {
  protected readonly tabs = inject(MarloTabsService);
  protected readonly document = this.tabs.document;

  /** For a document without a title of its own. */
  readonly title = input.required<string>();
  /** The tab is still loading: nothing can be saved yet. */
  readonly masked = input(false, { transform: booleanAttribute });
  readonly saveDisabled = input(false, { transform: booleanAttribute });
  /** Tells the user why a sent document can't be changed. */
  readonly explainLock = input<() => Promise<void>>();
}
