import { Service } from '@angular/core';
import { CameraErrorCode, CameraResultType, CameraSource, Camera as Plugin } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { CameraFailReason } from '../infrastructure/enums/documents';

/** The device has no camera, or the app may not use it. */
export class CameraFailure extends Error {
  constructor(readonly reason: CameraFailReason) {
    super('There is no camera to use');
  }
}

/** The user cancelled, so there is nothing to report. */
export class PictureCancelled extends Error {}

/** In pixels. Larger pictures need more memory than the app gets on some phones. */
const longestSide = 4096;

/** The device's camera and picture library. A browser offers its own chooser for both. */
@Service()
export class Camera {
  /** Rejects with `PictureCancelled` if the user cancels, or with a `CameraFailure`. */
  async take(): Promise<Blob> {
    if (await this.wasRefused()) throw new CameraFailure(CameraFailReason.NotAuthorised);
    return read(Plugin.takePhoto({ quality: 100, correctOrientation: true, webUseInput: true }));
  }

  /** Rejects as `take` does. */
  async choose(): Promise<Blob> {
    // Unlike its successor, `getPhoto` always returns an upright JPEG. Web views may not support the original file.
    const picture = Plugin.getPhoto({
      source: CameraSource.Photos,
      resultType: CameraResultType.Uri,
      quality: 100,
      width: longestSide,
      height: longestSide,
    });
    return read(picture);
  }

  /** The system asks for permission only once, when the app first takes a picture. */
  private async wasRefused(): Promise<boolean> {
    return Capacitor.isNativePlatform() && (await Plugin.checkPermissions()).camera === 'denied';
  }
}

async function read(chosen: Promise<{ webPath?: string }>): Promise<Blob> {
  const { webPath } = await chosen.catch((error: Partial<Record<'code' | 'message', string>>) => {
    if (error.code === CameraErrorCode.NoCameraAvailable) throw new CameraFailure(CameraFailReason.NoCamera);
    if (error.code === CameraErrorCode.TakePhotoCancelled || /cancel/i.test(error.message ?? ''))
      throw new PictureCancelled();
    throw error;
  });
  const picture = await (await fetch(webPath!)).blob();
  URL.revokeObjectURL(webPath!);
  return picture;
}
