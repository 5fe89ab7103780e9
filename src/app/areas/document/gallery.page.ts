import { Component, computed, inject, signal } from '@angular/core';
import { ActionSheetController, IonButton, IonContent, IonToolbar, ModalController, Platform } from '@ionic/angular';
import { MarloDocumentHeaderComponent } from '../../components/mlo-document-header/mlo-document-header.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { withChanges } from '../../infrastructure/utils/changes';
import { skipWhileBusy } from '../../infrastructure/utils/concurrency';
import { html } from '../../infrastructure/utils/html';
import { UserContexts } from '../../services/account/user-context';
import { MarloCameraService, type PictureSource } from '../../services/document/marlo-camera.service';
import { MarloTabsService } from '../../services/document/marlo-tabs.service';
import { Photo } from '../../services/document/photo';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../services/overlays/marlo-loader.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { ImagePreviewPage } from './image-preview.page';
import { PhotoCardComponent } from './photo-card.component';

/** The photos of the open document, whatever its kind. */
@Component({
  selector: 'app-gallery',
  imports: [IonButton, IonContent, IonToolbar, MarloDocumentHeaderComponent, MarloIconComponent, PhotoCardComponent],
  templateUrl: './gallery.page.html',
  styleUrl: './gallery.page.css',
})
export class GalleryPage {
  private readonly camera = inject(MarloCameraService);
  private readonly actionSheets = inject(ActionSheetController);
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(MarloAlertService);
  private readonly contexts = inject(UserContexts);
  private readonly loaders = inject(MarloLoaderService);
  private readonly toasts = inject(MarloToastsService);
  /** Opens one photo or list of actions at a time. */
  private readonly once = skipWhileBusy();
  private readonly device = inject(Platform).is('ios') ? 'iOS' : 'Android';

  protected readonly document = inject(MarloTabsService).document;
  /** Keys of the selected photos. While there are any, a tap selects or deselects a photo instead of opening it. */
  protected readonly selected = signal<ReadonlySet<string>>(new Set());
  protected readonly selectedCount = computed(
    () => this.document()?.photos.filter(({ uuid }) => this.selected().has(uuid)).length ?? 0,
  );

  protected async imgTapped(photo: Photo, dataURI: string): Promise<void> {
    if (this.selectedCount()) return this.select(photo, !this.selected().has(photo.uuid));
    await this.once(async () => {
      const modal = await this.modals.create({
        component: ImagePreviewPage,
        componentProps: { dataURI },
        cssClass: 'mlo-transparent',
      });
      await modal.present();
      await modal.onWillDismiss();
    });
  }

  protected longPressImage(photo: Photo): void {
    if (!this.document()?.isSent) this.select(photo, true);
  }

  protected async showAddActions(): Promise<void> {
    await this.once(async () => {
      const sheet = await this.actionSheets.create({
        header: 'Choose an image source',
        buttons: [
          { text: 'Take New Photo', icon: 'camera', handler: () => void this.addFrom('camera') },
          { text: 'Choose from Gallery', icon: 'images', handler: () => void this.addFrom('library') },
          { text: 'Cancel', role: 'cancel' },
        ],
      });
      await sheet.present();
      await sheet.onWillDismiss();
    });
  }

  protected async deleteSelected(): Promise<void> {
    const isOne = this.selectedCount() === 1;
    const agrees = await this.alerts.ask(
      `Remove ${isOne ? 'Image' : 'Images'}`,
      html`Are you sure you want to mark ${isOne ? 'this image' : 'these images'} for deletion? <br /><br />
        (${isOne ? 'It' : 'They'} won't actually be deleted until you <strong>Save</strong> your changes)`,
      'Remove',
      'danger',
    );
    const document = this.document();
    if (agrees && document) document.edit({ photos: document.photos.filter(({ uuid }) => !this.selected().has(uuid)) });
  }

  protected showHelp(): Promise<void> {
    return this.alerts.tell(
      'Attachments',
      html`<strong>Tap</strong> an image to view it. <br /><br />
        <strong>Long-press</strong> an image to <em>select</em> it. You can then <strong>tap</strong> additional images to
        add or remove them from your selection.`,
    );
  }

  private async addFrom(source: PictureSource): Promise<void> {
    const documentBefore = this.document();
    const context = this.contexts.capture();
    const imageData = await this.loaders.during(`Handing off to ${this.device}...`, say =>
      this.camera.getAndResizePicture(source, say),
    );
    if (!imageData) return;
    const document = this.document();
    if (!context.isSamePage() || !document || document.uuid !== documentBefore?.uuid) {
      this.toasts.warning('Picture Not Added', 'The document was closed before the picture was ready.');
      return;
    }
    const photo = withChanges(new Photo(), {
      documentType: document.photosType,
      documentUuid: document.uuid,
      imageData,
    });
    document.edit({ photos: [...document.photos, photo] });
  }

  private select({ uuid }: Photo, isSelected: boolean): void {
    const selected = new Set(this.selected());
    if (isSelected) selected.add(uuid);
    else selected.delete(uuid);
    this.selected.set(selected);
  }
}
