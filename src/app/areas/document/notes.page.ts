import { Component, inject } from '@angular/core';
import { IonContent, IonItem, IonList, IonTextarea, IonToggle } from '@ionic/angular';
import { MarloCharacterCountdownComponent } from '../../components/mlo-character-countdown/mlo-character-countdown.component';
import { MarloDocumentHeaderComponent } from '../../components/mlo-document-header/mlo-document-header.component';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';

/** The note of the open document, whatever its kind. */
@Component({
  selector: 'app-notes',
  imports: [
    IonContent,
    IonItem,
    IonList,
    IonTextarea,
    IonToggle,
    MarloCharacterCountdownComponent,
    MarloDocumentHeaderComponent,
  ],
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
        <div class="note">
          <span class="mlo-label" id="noteLabel">{{ open.note.label }}</span>
          <ion-textarea
            class="mlo-field"
            aria-labelledby="noteLabel"
            placeholder="(none)"
            autocapitalize="sentences"
            [autoGrow]="true"
            [rows]="6"
            [value]="open.note.text"
            [disabled]="open.isSent"
            (ionInput)="open.edit({ note: $event.detail.value ?? '' })"
          />
          <mlo-character-countdown [value]="open.note.text" [maxLength]="open.note.limit" />
        </div>
      }
    </ion-content>
  `,
  styles: `
    .note {
      max-width: 640px;
      margin: 0 auto;
      padding: 0 16px 24px;
    }

    mlo-character-countdown {
      margin-top: 8px;
    }
  `,
})
export class NotesPage {
  protected readonly document = inject(MarloTabsService).document;
}
