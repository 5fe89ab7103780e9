import { Component, inject, output } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader, IonText } from '@ionic/angular';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { AccountRefresh } from './account-refresh';
import { PushSettingsComponent } from './push-settings.component';

/** Shows who is signed in, and offers tools to solve problems. */
@Component({
  selector: 'app-account-tools',
  imports: [IonItem, IonLabel, IonList, IonListHeader, IonText, PushSettingsComponent],
  templateUrl: './account-tools.component.html',
})
export class AccountToolsComponent {
  private readonly refresh = inject(AccountRefresh);
  protected readonly identity = inject(MarloIdentityService).identity;

  readonly cleanUp = output();
  /** Lets the page update its error log. */
  readonly refreshFailed = output();

  protected async refreshAccount(): Promise<void> {
    if (!(await this.refresh.run())) this.refreshFailed.emit();
  }
}
