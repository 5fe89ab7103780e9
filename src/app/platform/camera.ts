import { Service } from '@angular/core';
import { CameraErrorCode, CameraResultType, CameraSource, Camera as Plugin } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { CameraFailReason } from '../infrastructure/enums/documents';

/** The device has no camera, or none for this app. */
export class CameraFailure extends Error {
  constructor(readonly reason: CameraFailReason) {
    super('There is no camera to use');
  }
}

/** The user has given up: there is nothing to tell. */
export class NoPictureWanted extends Error {}

/** Some phones take pictures that need more memory than the app may have. */
const longestSide = 4096;

/** The device's camera and picture library. A browser offers its own chooser for both. */
@Service()
export class Camera {
  /** Rejects with `NoPictureWanted` when the user leaves without one, and with a `CameraFailure`. */
  async take(): Promise<Blob> {
    if (await this.wasRefused()) throw new CameraFailure(CameraFailReason.NotAuthorised);
    return read(Plugin.takePhoto({ quality: 100, correctOrientation: true, webUseInput: true }));
  }

  /** Rejects as `take` does. */
  async choose(): Promise<Blob> {
    // Unlike its successor it gives an upright JPEG, not the library's own file, which web views may be unable to read.
    const picture = Plugin.getPhoto({
      source: CameraSource.Photos,
      resultType: CameraResultType.Uri,
      quality: 100,
      width: longestSide,
      height: longestSide,
    });
    return read(picture);
  }

  /** The device asks its user once, when the app first takes a picture. */
  private async wasRefused(): Promise<boolean> {
    return Capacitor.isNativePlatform() && (await Plugin.checkPermissions()).camera === 'denied';
  }
}

async function read(chosen: Promise<{ webPath?: string }>): Promise<Blob> {
  const { webPath } = await chosen.catch((error: Partial<Record<'code' | 'message', string>>) => {
    if (error.code === CameraErrorCode.NoCameraAvailable) throw new CameraFailure(CameraFailReason.NoCamera);
    if (error.code === CameraErrorCode.TakePhotoCancelled || /cancel/i.test(error.message ?? ''))
      throw new NoPictureWanted();
    throw error;
  });
  const picture = await (await fetch(webPath!)).blob();
  URL.revokeObjectURL(webPath!);
  return picture;
}
