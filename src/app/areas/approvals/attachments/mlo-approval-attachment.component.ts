import { Component, computed, inject, input } from '@angular/core';
import { IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel, IonNote, IonSpinner } from '@ionic/angular';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { FileSizePipe } from '../../../components/pipes/file-size.pipe';
import { MloDatePipe } from '../../../components/pipes/mlo-date.pipe';
import { html, type Html } from '../../../infrastructure/utils/html';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Approval } from '../document/approval';
import { type ApprovalFileInfo, calculateFileSize, fileIconOf } from './approval-file-info';
import { MarloApprovalFilesService } from './marlo-approval-files.service';

/** An attachment of a document. A tap opens it, after downloading it if necessary. */
@Component({
  selector: 'mlo-approval-attachment',
  imports: [
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonNote,
    IonSpinner,
    MarloIconComponent,
    MloDatePipe,
  ],
  template: `
    @let file = attachment();
    <ion-item-sliding #row>
      <ion-item button [detail]="false" (click)="files.open(file, approval())">
        <img slot="start" alt="" width="40" height="40" [src]="picture()" />
        <ion-label>
          <p>Attachment {{ i() + 1 }}</p>
          <h2>{{ file.fileName }}</h2>
          @if (file.downloadDate) {
            <p>Downloaded {{ file.downloadDate | mloDate: app.appSettings().dateDisplayFormat }}</p>
          } @else {
            <p>{{ files.isBusy(file) ? 'Downloading...' : 'Tap to download' }}</p>
          }
        </ion-label>
        @if (files.isBusy(file)) {
          <ion-spinner slot="end" />
        } @else {
          <ion-note slot="end">{{ formattedFileExtension() }}</ion-note>
        }
      </ion-item>
      <ion-item-options side="end">
        <ion-item-option color="secondary" (click)="showFileInfo(row)">
          <mlo-icon slot="top" name="information-circle" />
          Info
        </ion-item-option>
        @if (file.downloadDate) {
          <ion-item-option color="danger" (click)="deleteLocal(row)">
            <mlo-icon slot="top" name="trash" />
            Delete
          </ion-item-option>
        }
      </ion-item-options>
    </ion-item-sliding>
  `,
})
export class MarloApprovalAttachmentComponent {
  private readonly alerts = inject(MarloAlertService);
  protected readonly app = inject(MarloAppService);
  protected readonly files = inject(MarloApprovalFilesService);
  private readonly toasts = inject(MarloToastsService);

  readonly attachment = input.required<ApprovalFileInfo>();
  readonly approval = input.required<Approval>();
  /** The row's place in its section. */
  readonly i = input.required<number>();

  protected readonly picture = computed(() => fileIconOf(this.attachment()));
  protected readonly formattedFileExtension = computed(() =>
    this.attachment().fileExtension.replaceAll('.', '').toUpperCase(),
  );

  protected async showFileInfo(row: IonItemSliding): Promise<void> {
    await row.close();
    const { fileName, isQORN } = this.attachment();
    const content = await this.files.getContent(this.attachment());
    const size = content ? new FileSizePipe().transform(calculateFileSize(content)) : '(not downloaded)';
    await this.alerts.tell(
      `Attachment ${this.i() + 1}`,
      html`<strong>File name:</strong> ${fileName}<br /><strong>Extension:</strong> ${this.formattedFileExtension()}<br />
        <strong>From KRV:</strong> ${yesOrNo(isQORN)}<br /><strong>Local copy exists:</strong> ${yesOrNo(!!content)}<br />
        <strong>File size:</strong> ${size}`,
    );
  }

  protected async deleteLocal(row: IonItemSliding): Promise<void> {
    await row.close();
    const question = `Delete this attachment from your ${this.app.deviceDescription}?`;
    if (!(await this.alerts.ask('Delete Local Copy', question, 'Delete', 'danger'))) return;
    try {
      await this.files.deleteLocal(this.attachment());
    } catch (error) {
      this.toasts.reportError(error);
    }
  }
}

function yesOrNo(answer: boolean): Html {
  return answer
    ? html`<strong class="ion-color ion-color-primary">Yes</strong>`
    : html`<strong class="ion-color ion-color-danger">No</strong>`;
}
