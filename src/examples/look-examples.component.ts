import { Component, inject } from '@angular/core';
import {
  IonButton,
  IonCard,
  IonCardContent,
  IonInput,
  IonItem,
  IonLabel,
  IonList,
  IonListHeader,
  IonNote,
  IonSegment,
  IonSegmentButton,
  IonToggle,
} from '@ionic/angular';
import { MarloAnimationService } from '../app/components/marlo-animation.service';
import { MarloFormFieldComponent } from '../app/components/mlo-form-field.component';

/** The colours, sizes and marks of the global style sheet. */
@Component({
  selector: 'app-look-examples',
  imports: [
    IonButton,
    IonCard,
    IonCardContent,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    IonNote,
    IonSegment,
    IonSegmentButton,
    IonToggle,
    MarloFormFieldComponent,
  ],
  templateUrl: './look-examples.component.html',
})
export class LookExamplesComponent {
  protected readonly colours = ['primary', 'secondary', 'tertiary', 'success', 'warning', 'danger', 'medium', 'dark'];
  protected readonly marks = ['', 'invalid', 'danger', 'warning', 'over-delivered', 'as-expected', 'under-delivered'];
  private readonly animations = inject(MarloAnimationService);

  protected flash(color?: string): void {
    this.animations.flashField('filled-in', color);
  }
}
