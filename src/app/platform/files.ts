import { Service } from '@angular/core';
import { FileOpener } from '@capacitor-community/file-opener';
import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';

export interface DeviceFile {
  /** A name within the app's own folder. */
  readonly name: string;
  readonly mimeType: string;
  /** The bytes as Base64. */
  readonly content: string;
}

/** What a browser may show itself. Anything else could bring scripts, which would run as the app's own. */
const harmless = new Set(['application/pdf', 'image/gif', 'image/jpeg', 'image/png', 'image/webp', 'text/plain']);

/** Files for other apps to read. A browser shows them itself, or saves them. */
@Service()
export class Files {
  /** Writes the file afresh and gives its address: the device may have lost access to an older copy. */
  async write({ name: path, mimeType, content: data }: DeviceFile): Promise<string> {
    if (!Capacitor.isNativePlatform()) {
      const bytes = Uint8Array.from(atob(data), character => character.charCodeAt(0));
      return URL.createObjectURL(new Blob([bytes], { type: mimeType }));
    }
    const file = { path, directory: Directory.Data };
    await Filesystem.deleteFile(file).catch(() => undefined); // mostly there is none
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
