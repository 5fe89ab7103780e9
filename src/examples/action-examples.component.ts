import { Component, inject, signal } from '@angular/core';
import { IonButton, IonItemDivider } from '@ionic/angular';
import type { ActionPickerActionGroup } from '../app/components/mlo-action-picker/action-picker';
import { MarloActionPickerService } from '../app/components/mlo-action-picker/marlo-action-picker.service';

@Component({
  selector: 'app-action-examples',
  imports: [IonButton, IonItemDivider],
  template: `
    <ion-item-divider>Action picker</ion-item-divider>
    <div class="ion-padding">
      <ion-button (click)="open(approval, 'PO 0000001234')">Approval</ion-button>
      <ion-button (click)="open(newTask)">Create New</ion-button>
      <p>Picked {{ picked() ?? 'nothing' }}, done {{ approvals() ? 'approved ' + approvals() + ' times' : 'nothing' }}</p>
    </div>
  `,
})
export class ActionExamplesComponent {
  private readonly picker = inject(MarloActionPickerService);
  protected readonly picked = signal<string | undefined>(undefined);
  protected readonly approvals = signal(0);

  protected readonly newTask: ActionPickerActionGroup[] = [
    {
      actions: [
        { text: 'Section', icon: ['fas', 'folder-open'], iconColor: 'primary' },
        { text: 'Task', icon: ['far', 'calendar-check'], iconColor: 'primary' },
        { text: 'Recurring Task', icon: 'repeat', iconColor: 'primary' },
      ],
    },
  ];

  protected readonly approval: ActionPickerActionGroup[] = [
    {
      actions: [
        {
          text: 'Re-Download Details',
          detail: 'Server-side changes detected',
          icon: ['fas', 'download'],
          iconColor: 'secondary',
        },
        {
          text: 'Approval Chain',
          icon: ['fas', 'tasks'],
          iconColor: 'secondary',
          endIcon: 'warning',
          endIconColor: 'danger',
        },
      ],
    },
    {
      addDivider: true,
      actions: [
        {
          text: 'Approve',
          icon: ['far', 'thumbs-up'],
          iconColor: 'primary',
          handler: () => this.approvals.update(count => count + 1),
        },
        { text: 'Reject', icon: ['far', 'thumbs-down'], iconColor: 'danger' },
      ],
    },
    { header: 'Danger', actions: [{ text: 'Remove Entry', icon: 'trash', iconColor: 'danger' }] },
  ];

  protected async open(actionGroups: ActionPickerActionGroup[], header?: string): Promise<void> {
    this.picked.set(await this.picker.choose(actionGroups, header));
  }
}
