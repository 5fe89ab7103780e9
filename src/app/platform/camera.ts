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

/** Some phones take pictures that need more memory than the app may have. */
const longestSide = 4096;

/** The device's camera and picture library. A browser offers its own chooser for both. */
@Service()
export class Camera {
  /** Rejects when the user leaves without a picture, and with a `CameraFailure`. */
  async take(): Promise<Blob> {
    if (await this.wasRefused()) throw new CameraFailure(CameraFailReason.NotAuthorised);
    try {
      return await read(await Plugin.takePhoto({ quality: 100, correctOrientation: true, webUseInput: true }));
    } catch (error) {
      const hasNone = (error as { code?: unknown }).code === CameraErrorCode.NoCameraAvailable;
      throw hasNone ? new CameraFailure(CameraFailReason.NoCamera) : error;
    }
  }

  /** Rejects when the user leaves without a picture. */
  async choose(): Promise<Blob> {
    // Unlike its successor it gives an upright JPEG, not the library's own file, which web views may be unable to read.
    const picture = await Plugin.getPhoto({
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

async function read({ webPath }: { webPath?: string }): Promise<Blob> {
  const picture = await (await fetch(webPath!)).blob();
  URL.revokeObjectURL(webPath!);
  return picture;
}
