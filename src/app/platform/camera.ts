import { Service } from '@angular/core';
import { Camera as Plugin, type MediaResult, MediaTypeSelection } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';

/** The device's camera and picture library. A browser offers its own chooser for both. */
@Service()
export class Camera {
  async isPresent(): Promise<boolean> {
    if (!Capacitor.isNativePlatform()) return true;
    return (await navigator.mediaDevices.enumerateDevices()).some(({ kind }) => kind === 'videoinput');
  }

  /** Asks the user where the device has not asked yet. Rejects when it can't be asked. */
  async requestAccess(): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    const { camera } = await Plugin.checkPermissions();
    if (camera !== 'granted') await Plugin.requestPermissions({ permissions: ['camera'] });
  }

  /** Rejects when the user leaves without a picture. */
  async take(): Promise<Blob> {
    return read(await Plugin.takePhoto({ quality: 100, correctOrientation: true, webUseInput: true }));
  }

  /** Rejects when the user leaves without a picture. */
  async choose(): Promise<Blob> {
    const { results } = await Plugin.chooseFromGallery({
      mediaType: MediaTypeSelection.Photo,
      quality: 100,
      correctOrientation: true,
      webUseInput: true,
    });
    return read(results[0]!);
  }
}

async function read({ webPath }: MediaResult): Promise<Blob> {
  const picture = await (await fetch(webPath!)).blob();
  URL.revokeObjectURL(webPath!);
  return picture;
}
