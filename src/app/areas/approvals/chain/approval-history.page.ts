import { Component, inject, input } from '@angular/core';
import {
  IonBadge,
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonList,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import type { Approval } from '../document/approval';
import { getStatusColor } from '../document/approval-chain';
import { DocumentNameComponent } from '../document/document-name.component';

/** Everybody whose approval a document needs, with what each has done so far. */
@Component({
  selector: 'app-approval-history',
  imports: [
    DocumentNameComponent,
    IonBadge,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonList,
    IonTitle,
    IonToolbar,
    MarloCloseButtonComponent,
    MarloIconComponent,
    MloDatePipe,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><mlo-close-button /></ion-buttons>
        <ion-title>Approval Chain</ion-title>
      </ion-toolbar>
      <app-document-name [approval]="approval()" />
    </ion-header>
    <ion-content>
      <ion-list>
        @for (user of approval().approvalUsers; track $index) {
          @let color = getStatusColor(user.userApprovalStatus);
          <ion-item>
            <ion-label class="ion-text-wrap">
              <h2>{{ user.approvalChainUserName || '(unknown name)' }}</h2>
              @if (user.userApprovalNote) {
                <p><mlo-icon [name]="['fas', 'comment']" /> {{ user.userApprovalNote }}</p>
              }
            </ion-label>
            <div slot="end" [style.color]="color && 'var(--ion-color-' + color + ')'">
              <ion-badge [color]="color">{{ user.userApprovalStatus || 'Pending' }}</ion-badge>
              @if (user.userApprovalStatus) {
                <small>{{ user.userApprovalDate | mloDate: settings().dateDisplayFormat }}</small>
              }
            </div>
          </ion-item>
        }
      </ion-list>
    </ion-content>
  `,
  styles: `
    div {
      display: flex;
      flex-direction: column;
      align-items: flex-end;
      gap: 4px;
    }
  `,
})
export class ApprovalHistoryPage {
  protected readonly settings = inject(MarloAppService).appSettings;
  protected readonly getStatusColor = getStatusColor;

  readonly approval = input.required<Approval>();
}
