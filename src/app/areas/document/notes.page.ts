import { Component, inject } from '@angular/core';
import { IonContent, IonItem, IonList, IonToggle } from '@ionic/angular';
import { MarloCountedTextComponent } from '../../components/mlo-counted-text.component';
import { MarloDocumentHeaderComponent } from '../../components/mlo-document-header/mlo-document-header.component';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';

/** The note of the open document, whatever its kind. */
@Component({
  selector: 'app-notes',
  imports: [IonContent, IonItem, IonList, IonToggle, MarloCountedTextComponent, MarloDocumentHeaderComponent],
  template: `
    @let openDocument = document();
    <mlo-document-header title="Notes" [saveDisabled]="!openDocument?.canSave" />
    <ion-content>
      @if (openDocument) {
        @if (openDocument.note.isQuery !== undefined) {
          <ion-list>
            <ion-item lines="none">
              <ion-toggle
                [checked]="openDocument.note.isQuery"
                [disabled]="openDocument.isSent"
                (ionChange)="openDocument.edit({ isQuery: $event.detail.checked })"
                >Query?</ion-toggle
              >
            </ion-item>
          </ion-list>
        }
        <mlo-counted-text
          capitals="sentences"
          [label]="openDocument.note.label"
          [value]="openDocument.note.text"
          [limit]="openDocument.note.limit"
          [disabled]="openDocument.isSent"
          (valueChange)="openDocument.edit({ note: $event })"
        />
      }
    </ion-content>
  `,
})
export class NotesPage {
  protected readonly document = inject(MarloTabsService).document;
}
