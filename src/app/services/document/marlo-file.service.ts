import { inject, Service } from '@angular/core';
import { html } from '../../infrastructure/utils/html';
import { Files } from '../../platform/files';
import { MarloAlertService } from '../overlays/marlo-alert.service';

/** A file that the back office has sent. */
interface DownloadedFile {
  readonly fileName: string;
  /** With or without its dot. */
  readonly fileExtension: string;
  /** Base64, with or without the prefix of a data URL. */
  readonly fileContent: string;
  readonly fileMimeType: string;
}

/** Opens downloaded files in whatever app of the device reads them. */
@Service()
export class MarloFileService {
  private readonly files = inject(Files);
  private readonly alerts = inject(MarloAlertService);

  /** Returns false, after an error message, if no app can open such files. Rejects if the file can't be written. */
  async open({ fileName, fileExtension, fileContent, fileMimeType }: DownloadedFile): Promise<boolean> {
    const extension = `.${fileExtension.replace(/^\./, '')}`;
    const file = {
      name: (fileName + extension).replace(/[~#%&*{}/:<>?|" -]/g, '_'),
      mimeType: fileMimeType,
      content: fileContent.slice(fileContent.indexOf(',') + 1),
    };
    const address = await this.files.write(file);
    try {
      await this.files.open(address, file);
      console.log('FILE SERVICE:  File opened!');
      return true;
    } catch {
      void this.alerts.tell(
        "Can't Preview File",
        html`Couldn't find an installed app that supports <em>${extension.toLowerCase()}</em> files.`,
      );
      return false;
    }
  }
}
