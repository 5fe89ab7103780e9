import { Component, computed, inject, input, type OnInit, signal, viewChild } from '@angular/core';
import { IonButtons, IonContent, IonHeader, IonItemDivider, IonLabel, IonTitle, IonToolbar } from '@ionic/angular';
import { MarloCloseButtonComponent } from '../../../components/mlo-close-button/mlo-close-button.component';
import { MarloListComponent } from '../../../components/mlo-list/mlo-list.component';
import { ScanningAccessValue } from '../../../infrastructure/enums/company-parameters';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { Approval } from '../document/approval';
import { DocumentNameComponent } from '../document/document-name.component';
import { MarloApprovalFilesService } from './marlo-approval-files.service';
import { MarloApprovalAttachmentComponent } from './mlo-approval-attachment.component';

/** The attachments of a document: files stored with it, and scans from the register of scanned documents. */
@Component({
  selector: 'app-approval-attachments',
  imports: [
    DocumentNameComponent,
    IonButtons,
    IonContent,
    IonHeader,
    IonItemDivider,
    IonLabel,
    IonTitle,
    IonToolbar,
    MarloApprovalAttachmentComponent,
    MarloCloseButtonComponent,
    MarloListComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><mlo-close-button /></ion-buttons>
        <ion-title>Attachments</ion-title>
      </ion-toolbar>
      <app-document-name [approval]="approval()" />
    </ion-header>
    <ion-content>
      <mlo-list
        #list
        [rows]="rows()"
        [hasFailed]="hasFailed()"
        [waitingFor]="isCallingServer() ? 'Getting Attachments...' : ''"
        empty=""
        [refresh]="refresh"
      >
        @for (row of list.shown(); track row.key) {
          @if (row.title) {
            <ion-item-divider
              ><ion-label>{{ row.title }}</ion-label></ion-item-divider
            >
          }
          @if (row.attachment; as attachment) {
            <mlo-approval-attachment [attachment]="attachment" [approval]="approval()" [i]="row.i" />
          } @else {
            <p class="nothing-here">{{ isKnown() ? '(none)' : '(not downloaded)' }}</p>
          }
        }
      </mlo-list>
    </ion-content>
  `,
})
export class ApprovalAttachmentsPage implements OnInit {
  private readonly companies = inject(MarloCompanyService);
  private readonly files = inject(MarloApprovalFilesService);
  private readonly toasts = inject(MarloToastsService);
  private readonly list = viewChild.required(MarloListComponent);

  readonly approval = input.required<Approval>();

  private readonly isLoaded = signal(false);
  /** The list has been downloaded, now or earlier. */
  protected readonly isKnown = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly isCallingServer = signal(false);

  private readonly canSeeQornAttachments = computed(() => {
    const company = this.companies.companies().find(({ uuid }) => uuid === this.approval().companyUuid);
    return company?.scanningAccess !== ScanningAccessValue.disabled;
  });
  /** The rows of all sections. The first of each has the title; an empty section has one row without an attachment. */
  protected readonly rows = computed(() => {
    if (!this.isLoaded()) return undefined;
    const attachments = this.files.attachmentsOf(this.approval());
    const sections = [
      { title: 'Brimley Attachments', files: attachments.filter(({ isQORN }) => !isQORN) },
      ...(this.canSeeQornAttachments()
        ? [{ title: 'Document Management', files: attachments.filter(({ isQORN }) => isQORN) }]
        : []),
    ];
    return sections.flatMap(({ title, files }) =>
      (files.length ? files : [undefined]).map((attachment, i) => ({
        key: attachment?.uuid ?? title,
        title: i ? undefined : title,
        attachment,
        i,
      })),
    );
  });

  ngOnInit(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    try {
      this.isKnown.set((await this.files.getAttachments(this.approval())).length > 0);
      if (!this.isKnown()) await this.refresh();
    } catch (error) {
      this.toasts.reportError(error);
      this.hasFailed.set(true);
    }
    this.isLoaded.set(true);
    this.list().nudgeFirstRow();
  }

  protected readonly refresh = async (): Promise<void> => {
    this.isCallingServer.set(true);
    try {
      await this.files.getFileListFromServer(this.approval());
      this.hasFailed.set(false);
      this.isKnown.set(true);
    } catch (error) {
      this.toasts.reportError(error);
    }
    this.isCallingServer.set(false);
  };
}
