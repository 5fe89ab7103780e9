import { Component } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { ActionExamplesComponent } from './action-examples.component';
import { CardExamplesComponent } from './card-examples.component';
import { FieldExamplesComponent } from './field-examples.component';
import { GanttExamplesComponent } from './gantt-examples.component';
import { IconExamplesComponent } from './icon-examples.component';
import { ListExamplesComponent } from './list-examples.component';
import { LookExamplesComponent } from './look-examples.component';
import { OverlayExamplesComponent } from './overlay-examples.component';
import { SelectExamplesComponent } from './select-examples.component';

/** The shared widgets in all their states, for development and for the journeys. */
@Component({
  selector: 'app-examples',
  imports: [
    ActionExamplesComponent,
    CardExamplesComponent,
    FieldExamplesComponent,
    GanttExamplesComponent,
    IconExamplesComponent,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    ListExamplesComponent,
    LookExamplesComponent,
    OverlayExamplesComponent,
    SelectExamplesComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar><ion-title>Examples</ion-title></ion-toolbar>
    </ion-header>
    <ion-content>
      <app-look-examples />
      <app-list-examples />
      <app-select-examples />
      <app-action-examples />
      <app-card-examples />
      <app-icon-examples />
      <app-overlay-examples />
      <app-field-examples />
      <app-gantt-examples />
    </ion-content>
  `,
})
export class ExamplesPage {}
