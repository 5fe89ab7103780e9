import { Component, inject, input, signal } from '@angular/core';
import { IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel, IonNote } from '@ionic/angular';
import { MarloFactsComponent } from '../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import type { DocumentKind, OutboxAction, OutboxItem } from '../../services/outbox/document-kind';
import { OutboxActions } from './outbox-actions';

/** A document in the Outbox or in Sent Items, with its swipe actions. */
@Component({
  selector: 'app-outbox-row',
  imports: [
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonNote,
    MarloFactsComponent,
    MarloIconComponent,
  ],
  templateUrl: './outbox-row.component.html',
  styleUrl: './outbox-row.component.css',
})
export class OutboxRowComponent {
  protected readonly actions = inject(OutboxActions);

  readonly kind = input.required<DocumentKind>();
  readonly item = input.required<OutboxItem>();
  /** Whether the document is in Sent Items. */
  readonly isSent = input.required<boolean>();
  readonly isLast = input(false);

  /** The swipe options are only rendered once the row is touched or focused, since few rows are ever swiped. */
  protected readonly isTouched = signal(false);

  protected async after(row: IonItemSliding, act: () => Promise<void>): Promise<void> {
    await row.close();
    await act();
  }

  protected run(row: IonItemSliding, action: OutboxAction): Promise<void> {
    return action.staysOpen ? this.actions.run(action) : this.after(row, () => this.actions.run(action));
  }
}
