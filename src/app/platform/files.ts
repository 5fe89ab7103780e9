import { Service } from '@angular/core';
import { FileOpener } from '@capacitor-community/file-opener';
import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';

interface DeviceFile {
  /** A name within the app's own folder. */
  readonly name: string;
  readonly mimeType: string;
  /** The bytes as Base64. */
  readonly content: string;
}

/** Types that a browser may display. Others could contain scripts, which would run with the app's permissions. */
const harmless = new Set(['application/pdf', 'image/gif', 'image/jpeg', 'image/png', 'image/webp', 'text/plain']);

/** Files to open in other apps. Browsers display or download them. */
@Service()
export class Files {
  /** Writes the file and returns its address. Replaces older copies, which the app may no longer have access to. */
  async write({ name: path, mimeType, content: data }: DeviceFile): Promise<string> {
    if (!Capacitor.isNativePlatform()) {
      const bytes = Uint8Array.from(atob(data), character => character.charCodeAt(0));
      return URL.createObjectURL(new Blob([bytes], { type: mimeType }));
    }
    const file = { path, directory: Directory.Data };
    await Filesystem.deleteFile(file).catch(() => undefined); // usually there is none
    return (await Filesystem.writeFile({ ...file, data })).uri;
  }

  /** Rejects when no app on the device opens such files. */
  async open(address: string, { name, mimeType }: DeviceFile): Promise<void> {
    if (Capacitor.isNativePlatform()) return FileOpener.open({ filePath: address, contentType: mimeType });
    const link = Object.assign(document.createElement('a'), { href: address, target: '_blank', rel: 'noopener' });
    if (!harmless.has(mimeType)) link.download = name;
    link.click();
  }
}
