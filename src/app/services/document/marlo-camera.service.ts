import { inject, Service } from '@angular/core';
import { CameraFailReason } from '../../infrastructure/enums/documents';
import { html } from '../../infrastructure/utils/html';
import { cropToFill, reducedSize } from '../../infrastructure/utils/picture-size';
import { messageOf } from '../../infrastructure/utils/errors';
import { Camera, CameraFailure, PictureCancelled } from '../../platform/camera';
import type { Say } from '../overlays/marlo-loader.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';

export type PictureSource = 'camera' | 'library';

/** Gets pictures from the camera or the library, in the format and size that documents use. */
@Service()
export class MarloCameraService {
  private readonly camera = inject(Camera);
  private readonly toasts = inject(MarloToastsService);

  /**
   * Returns a JPEG data URL, or null if the user cancels. Also null, after an error message, if there is no camera or
   * the picture can't be read.
   */
  async getAndResizePicture(source: PictureSource, say: Say): Promise<string | null> {
    try {
      console.log('CAMERASVC: Getting image.');
      const picture = await (source === 'camera' ? this.camera.take() : this.camera.choose());
      say('Resizing Image...');
      return await dataUrlOf(await reduce(picture));
    } catch (error) {
      console.log(`CAMERASVC: No image: ${messageOf(error)}`);
      if (error instanceof CameraFailure) this.tell(error.reason);
      else if (!(error instanceof PictureCancelled)) this.toasts.error("Couldn't Read the Picture", messageOf(error));
      return null;
    }
  }

  private tell(reason: CameraFailReason): void {
    if (reason === CameraFailReason.NoCamera)
      return this.toasts.error('No Camera Detected', "It doesn't look like this device has a camera");
    this.toasts.error(
      'Not Authorised',
      html`It looks like Brimley has previously been denied access to the camera. <br />
        <br />
        Check permissions in your device's Settings and then try again`,
    );
  }
}

/** Returns a JPEG unchanged if it is small enough. */
async function reduce(picture: Blob): Promise<Blob> {
  const image = await createImageBitmap(picture);
  try {
    const reduced = reducedSize(image);
    if (!reduced && picture.type === 'image/jpeg') return picture;
    const { width, height } = reduced ?? image;
    const { x, y, ...part } = cropToFill(image, { width, height });
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const context = canvas.getContext('2d')!;
    context.imageSmoothingQuality = 'high'; // for the small print of a delivery note
    context.fillStyle = 'white'; // transparent areas would turn black
    context.fillRect(0, 0, width, height);
    context.drawImage(image, x, y, part.width, part.height, 0, 0, width, height);
    return await new Promise((resolve, reject) =>
      canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('The picture is too big'))), 'image/jpeg'),
    );
  } finally {
    image.close();
  }
}

function dataUrlOf(picture: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error!);
    reader.readAsDataURL(picture);
  });
}
