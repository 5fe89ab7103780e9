import { Component, computed, inject, signal } from '@angular/core';
import {
  IonBackButton,
  IonButton,
  IonButtons,
  IonCard,
  IonCardContent,
  IonCardHeader,
  IonCardSubtitle,
  IonCardTitle,
  IonContent,
  IonHeader,
  IonInput,
  IonSpinner,
  IonTitle,
  IonToolbar,
  NavController,
  type ViewDidEnter,
} from '@ionic/angular';
import { BoundTextDirective } from '../../components/bound-text.directive';
import { MarloFormFieldComponent } from '../../components/mlo-form-field.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { disableSwipeBackWhile } from '../../components/swipe-back';
import { html } from '../../infrastructure/utils/html';
import { MarloIdentityService } from '../../services/account/marlo-identity.service';
import { PageLock } from '../../services/app/page-lock';
import { MarloOutboxService } from '../../services/outbox/marlo-outbox.service';
import { MarloAlertService } from '../../services/overlays/marlo-alert.service';
import { MarloToastsService } from '../../services/overlays/marlo-toasts.service';
import { SignIn } from './sign-in';

@Component({
  selector: 'app-login',
  imports: [
    BoundTextDirective,
    IonBackButton,
    IonButton,
    IonButtons,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardSubtitle,
    IonCardTitle,
    IonContent,
    IonHeader,
    IonInput,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloFormFieldComponent,
    MarloIconComponent,
  ],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
})
export class LoginPage implements ViewDidEnter {
  private readonly alerts = inject(MarloAlertService);
  private readonly identities = inject(MarloIdentityService);
  private readonly navigation = inject(NavController);
  private readonly outbox = inject(MarloOutboxService);
  private readonly signIn = inject(SignIn);
  private readonly toasts = inject(MarloToastsService);
  protected readonly isSettingUp = inject(PageLock).isLocked;

  protected readonly isMasked = signal(true);
  /** There are unsent documents, and the user has not agreed yet to lose them. */
  protected readonly locked = signal(false);
  protected readonly beenHereBefore = signal(false);
  protected readonly isBusy = signal(false);
  protected readonly progress = signal('');

  protected readonly userLoginName = signal('');
  protected readonly activationCode = signal('');
  protected readonly submitEnabled = computed(
    () => !this.isBusy() && !this.locked() && !!this.userLoginName() && !!this.activationCode(),
  );

  private hasAgreedToLoseUnsent = false;

  constructor() {
    disableSwipeBackWhile(this.isSettingUp);
  }

  ionViewDidEnter(): void {
    void this.checkOutbox();
  }

  private async checkOutbox(): Promise<void> {
    try {
      if (!this.identities.accessTokenIsValid()) return;
      this.beenHereBefore.set(true);
      this.locked.set((await this.outbox.getTotalOutboxCount()) > 0);
    } finally {
      this.isMasked.set(false);
    }
  }

  protected async lockPrompt(): Promise<void> {
    this.hasAgreedToLoseUnsent = await this.alerts.ask(
      'Are You Sure?',
      html`Are you sure you want to switch user accounts?<br /><br /><strong>This can result in unexpected behaviour</strong>:
        if you sign in as somebody else, or to a different data set, the items in your Outbox will be deleted.`,
      'Switch',
      'danger',
    );
    if (this.hasAgreedToLoseUnsent) this.locked.set(false);
  }

  protected async login(): Promise<void> {
    if (!this.submitEnabled()) return;
    this.isBusy.set(true);
    this.progress.set('Validating credentials...');
    try {
      await new Promise(resolve => setTimeout(resolve, 300)); // autocorrect may still change the last word
      if (!(await this.confirmLosingUnsent())) return;
      const say = (step: string) => this.progress.set(step);
      const isSetUp = await this.signIn.run(this.userLoginName(), this.activationCode(), say);
      // Opening the home page also loads the new user's rights and company.
      if (isSetUp) await this.navigation.navigateBack('/home');
    } catch (error) {
      this.toasts.reportError(error);
    } finally {
      this.isBusy.set(false);
    }
  }

  /** Also asks about documents that `checkOutbox` misses: those the user has no rights to and, when signed out, any. */
  private async confirmLosingUnsent(): Promise<boolean> {
    if (this.hasAgreedToLoseUnsent || !(await this.outbox.describeUnsent())) return true;
    await this.lockPrompt();
    return this.hasAgreedToLoseUnsent;
  }
}
