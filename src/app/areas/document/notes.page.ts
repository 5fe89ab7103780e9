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
    @let open = document();
    <mlo-document-header title="Notes" [saveDisabled]="!open?.canSave" />
    <ion-content>
      @if (open) {
        @if (open.note.isQuery !== undefined) {
          <ion-list>
            <ion-item lines="none">
              <ion-toggle
                [checked]="open.note.isQuery"
                [disabled]="open.isSent"
                (ionChange)="open.edit({ isQuery: $event.detail.checked })"
                >Query?</ion-toggle
              >
            </ion-item>
          </ion-list>
        }
        <mlo-counted-text
          capitals="sentences"
          [label]="open.note.label"
          [value]="open.note.text"
          [limit]="open.note.limit"
          [disabled]="open.isSent"
          (valueChange)="open.edit({ note: $event })"
        />
      }
    </ion-content>
  `,
})
export class NotesPage {
  protected readonly document = inject(MarloTabsService).document;
}
